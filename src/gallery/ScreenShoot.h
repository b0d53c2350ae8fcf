#pragma once

#include <filesystem>
#include <utility>

namespace gallery {

/// Saves an image of each weapon, consumable and piece of armour, for web pages about the game. Each file is named
/// after its item and has a transparent background. The size is in pixels.
void ScreenShoot(const std::filesystem::path& folder, std::pair<int, int> size);

} // namespace gallery
