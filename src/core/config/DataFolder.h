#pragma once

#include <filesystem>
#include <string>

namespace core {

/// The folder that contains the running program.
std::filesystem::path ProgramFolder();
/// The folder with the game's data. Tools that use other data must change it before anything is read.
std::string& DataFolder();
/// Returns the path of a file or folder in the data folder: `DataPath("Configs")`.
std::string DataPath(const std::string& name);
/// Returns the contents of a data file. Throws an error with its path if it is missing.
std::string ReadDataFile(const std::string& name);

} // namespace core
