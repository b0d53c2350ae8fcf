#pragma once

#include <filesystem>
#include <string>

namespace core {

/// The folder where the running program lies.
std::filesystem::path ProgramFolder();
/// The folder where the game's data lie. Who tries out other data names theirs before anything is read.
std::string& DataFolder();
/// The path of a file or folder there: `DataPath("Configs")`.
std::string DataPath(const std::string& name);
/// The text of a data file; one that is not there is an error that names it.
std::string ReadDataFile(const std::string& name);

} // namespace core
