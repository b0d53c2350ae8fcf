#pragma once

#include "app/game/Game.h"
#include "core/logging/EngineLogger.h"

#include <array>
#include <filesystem>
#include <vector>

namespace app {

struct ShownSettings {
    GameSettings game;
    bool isOffscreen = false;
    bool showsPhysics = false;
    bool touchesWithMouse = false;
    int width = 1280;
    int height = 720;
    float seconds = 0;                        // of the first match, or the menu; 0 runs until the window is closed
    std::filesystem::path screenshot;         // of the last frame; empty takes none
    std::string profile;                      // the sample player to be; empty for a new one
    std::vector<std::array<float, 5>> places; // that it is seen from, without read-outs: x, y, z, yaw, pitch
    bool showsWindows = false;                // all of the menu's, on one sheet
    std::vector<std::string> presses;         // names of controls that are pressed before it, one after the other
    /// Shows more of the game for the last picture: calls back whenever there is something to see, all on one sheet.
    std::function<void(Game& game, const std::function<void()>& look)> tour;
    core::EngineLogger::Write log = core::WriteToTerminal;
};

/// The part of a start that needs no window, for another thread. What is wrong in the data is an error.
void Prepare();

/// A control by its name, or the key that leads back and out of a match. Another name is an error that lists them.
void Press(const std::string& name, platform::Host& host);

/// Plays the game in a window, or draws some of it offscreen.
void RunShown(const ShownSettings& settings);

} // namespace app
