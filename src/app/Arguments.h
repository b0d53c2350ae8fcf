#pragma once

#include "game/modes/GameModes.h"

#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <vector>

namespace app {

/// The options given on the command line.
struct Arguments {
    bool isHelp = false;
    bool isHeadless = false;
    bool isOffscreen = false;
    bool showsPhysics = false;
    bool helpsToAim = false;
    bool isTouch = false;
    bool isDebug = false;
    bool isReplicated = false;
    bool printsTally = false;
    bool hasIdlePerson = false;
    bool hovers = false; // the idle player flies whenever possible
    std::string server;  // address of the server to play on; empty to play locally
    int32_t serverPort = 0;
    bool showsMenu = false;
    bool showsPanels = false;  // all debug panels, on one sheet
    bool showsWindows = false; // all windows of the menu, on one sheet
    // If not set, a game in a window starts in the menu, a series covers all modes except the tutorial, a server may
    // choose any mode, and other matches are deathmatches.
    std::optional<game::EGameMode> mode;
    std::string variant; // empty for the standard variant, or for any variant on a server
    std::string language;
    std::string map;             // empty for any map
    int32_t series = 0;          // number of matches to play in each mode
    std::optional<int32_t> wins; // treats the first player as a beginner who has won this many matches before
    float seconds = 0;           // of game time; 0 runs until the match is over or the window is closed
    std::string screenshot;      // file for the last frame; empty for none
    int32_t width = 1280;        // of the image, in pixels
    int32_t height = 720;
    int32_t seed = 0; // in a window, 0 uses a new seed each time
    std::string view = "eyes";
    int32_t player = 0;                          // number of the player to follow; 0 for the local player
    std::vector<std::array<float, 5>> positions; // camera poses for the last frame: x, y, z, yaw, pitch
    std::vector<std::string> presses;            // names of controls to press before the last frame
    std::string record;                          // file for the recording of the match; empty for none
    bool recordsStates = false;                  // records the state of the match instead of inputs
    std::string replay;                          // recording to play; empty for none
    float from = 0;                              // second of the recording to fast-forward to
    std::string profile;                         // sample player to use instead of the saved progress; empty for none
};

/// Reads the command line. Throws core::ArgumentError for unknown options, for invalid values, and for options that
/// can't be combined.
Arguments ParseArguments(std::span<const char* const> texts);

std::string HelpText();

} // namespace app
