#pragma once

#include <filesystem>

namespace sandbox {

struct Settings {
    std::filesystem::path configs; // the folder of the game's records
    bool isOffscreen = false;
    float seconds = 0; // of game time; 0 runs until the window is closed
    bool showsPhysics = false;
    std::filesystem::path screenshot; // of the last frame; empty takes none
};

/// Shows the arena with figures that walk about, to be looked at with a free camera. Stands in for the game until it
/// has cameras, a HUD and debug panels of its own.
void Run(const Settings& settings);

} // namespace sandbox
