#pragma once

#include <filesystem>
#include <utility>

namespace gallery {

/// Saves an image of each item that a soldier can carry, throw or receive, for web pages about the game. Each file is
/// named after its item and has a transparent background. The size is in pixels.
void ScreenShoot(const std::filesystem::path& folder, std::pair<int, int> size);

} // namespace gallery
