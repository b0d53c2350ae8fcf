#pragma once

#include <filesystem>
#include <string>

namespace core {

/// Where the running program lies.
std::filesystem::path ProgramFolder();
/// Where the game's data lie. Who tries out other data names their folder before anything is read.
std::string& DataFolder();
/// The path of a file or folder there: `DataPath("Configs")`.
std::string DataPath(const std::string& name);
/// What stands in such a file; one that is not there is an error that names it.
std::string ReadDataFile(const std::string& name);

} // namespace core
