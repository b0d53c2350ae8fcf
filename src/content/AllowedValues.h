#pragma once

#include <string>

namespace content {

/// Lists the fields of a record in data/Configs that only accept certain values, one per line, with the values that
/// they accept. `record` is the name of the record's file, or of its folder if all records in the folder have the same
/// type.
std::string AllowedValuesOf(const std::string& record);

} // namespace content
