#pragma once

#include <filesystem>

namespace core {
class IConfigReader;
} // namespace core

namespace app {

/// An error that tells all that is wrong in what designers have written. What the game can do without is only logged.
/// Whether nothing was told.
bool CheckData(const core::IConfigReader& records);
/// Checks the game's own data.
bool CheckData();
/// Checks the data only when they have changed since a check that told nothing, which that file remembers.
void CheckChangedData(const std::filesystem::path& lastCheck);

} // namespace app
