#pragma once

#include <string>

namespace content {

/// Returns the values that are allowed in a record of data/Configs, one line per field. The record is named by its
/// file, or by its folder if all records in there have the same type.
std::string AllowedValuesOf(const std::string& record);

} // namespace content
