#pragma once

#include <string>

namespace content {

/// Returns the values that are allowed in a record of data/Configs, one line per field. `record` names its file, or its
/// folder if all records in the folder have the same type.
std::string AllowedValuesOf(const std::string& record);

} // namespace content
