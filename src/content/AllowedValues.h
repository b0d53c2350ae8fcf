#pragma once

#include <string>

namespace content {

/// Returns the allowed values of all fields that have a fixed list of them, in a record of data/Configs. Each field has
/// its own line. `record` names its file, or its folder if all records in the folder have the same type.
std::string AllowedValuesOf(const std::string& record);

} // namespace content
