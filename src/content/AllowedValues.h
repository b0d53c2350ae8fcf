#pragma once

#include <string>

namespace content {

/// Lists the allowed values of all fields that only accept certain values, in a record of data/Configs. Each field has
/// its own line. `record` is the name of its file, or of its folder if all records in the folder have the same type.
std::string AllowedValuesOf(const std::string& record);

} // namespace content
