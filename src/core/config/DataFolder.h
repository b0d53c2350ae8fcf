#pragma once

#include <string>

namespace core {

/// The path of a file or folder of the game's data: `DataPath("Configs")`.
std::string DataPath(const std::string& name);
/// What stands in such a file; one that is not there is an error that names it.
std::string ReadDataFile(const std::string& name);

} // namespace core
