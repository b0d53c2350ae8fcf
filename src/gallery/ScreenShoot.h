#pragma once

#include <filesystem>
#include <utility>

namespace gallery {

/// Keeps a picture of each thing that a soldier carries, throws or is handed, under its name, with a clear ground: for
/// pages about the game. The size is in pixels.
void ScreenShoot(const std::filesystem::path& folder, std::pair<int, int> size);

} // namespace gallery
