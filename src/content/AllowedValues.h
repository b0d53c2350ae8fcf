#pragma once

#include <string>

namespace content {

/// Tells which words can stand in a record of data/Configs, a line for each place. The record is named by its file or,
/// where a folder's records are alike, by the folder.
std::string AllowedValuesOf(const std::string& record);

} // namespace content
