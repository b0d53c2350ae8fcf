#pragma once

#include <string>

namespace core {

/// The path of a file or folder of the game's data: `DataPath("Configs")`.
std::string DataPath(const std::string& name);

} // namespace core
