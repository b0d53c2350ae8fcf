#pragma once

#include <filesystem>

namespace core {
class IConfigReader;
} // namespace core

namespace app {

/// Checks the data that designers have written. Throws an error that lists all serious mistakes. Logs mistakes that the
/// game can work around. Returns whether there was nothing to log.
bool CheckData(const core::IConfigReader& records);
/// Like CheckData(records), but for the game's own data.
bool CheckData();
/// Checks the data only if it or the program has changed since the last check that found no mistakes. The file
/// `lastCheck` stores a hash of the data and the program from that check. If the path is empty, the data is always
/// checked.
void CheckChangedData(const std::filesystem::path& lastCheck);

} // namespace app
