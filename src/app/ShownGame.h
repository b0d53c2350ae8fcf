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
    bool emulatesTouch = false;
    int width = 1280;
    int height = 720;
    float seconds = 0;                // how long to run the match or the menu; 0 runs until the window is closed
    std::filesystem::path screenshot; // of the last frame; empty for none
    std::string profile;              // sample player to use instead of the saved progress; empty for none
    std::vector<std::array<float, 5>>
        positions;                    // camera poses for the last frame, without the HUD: x, y, z, yaw, pitch
    bool showsWindows = false;        // all windows of the menu, on one sheet
    std::vector<std::string> presses; // names of controls to press one after another before the last frame
    /// An optional function that shows further parts of the game for the screenshot. It calls `look` to capture each of
    /// them. All images are combined on one sheet.
    std::function<void(Game& game, const std::function<void()>& look)> tour;
    core::EngineLogger::Write log = core::WriteToTerminal;
};

/// Performs the part of the startup that needs no window, so that it can run on another thread. Throws if the data
/// contains serious mistakes. If a person plays, data that hasn't changed since the last successful check isn't checked
/// again.
void Prepare(bool isPlayed = false);

/// Presses a control by its name, or the Escape key. Throws for an unknown name, and lists the known names.
void Press(const std::string& name, platform::Host& host);

/// Runs the game in a window until it is closed, or for a limited time to take a screenshot or measure its speed.
void RunShown(const ShownSettings& settings);

} // namespace app
