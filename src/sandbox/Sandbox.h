#pragma once

#include "core/modes/GameModes.h"
#include "sandbox/Viewpoint.h"

#include <filesystem>

namespace sandbox {

struct Settings {
    std::filesystem::path configs; // the folder of the game's records
    core::EGameMode mode = core::EGameMode::Deathmatch;
    bool isOffscreen = false;
    float seconds = 0; // of game time; 0 runs until the window is closed
    int seed = 1;
    bool showsPhysics = false;
    bool isDebug = false;             // lets one see what bots know and do
    bool helpsToAim = false;          // locks on, slows the look and bends bullets
    std::filesystem::path screenshot; // of the last frame; empty takes none
    EView view = EView::Eyes;
    int player = 1; // whom the window follows; the first is led by mouse and keys, the others lead themselves
};

/// Puts a person into a match on the arena. Stands in for the game until it has cameras, a HUD and debug panels of its
/// own.
void Run(const Settings& settings);

} // namespace sandbox
