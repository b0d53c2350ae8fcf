#pragma once

#include "game/modes/GameModes.h"

#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <vector>

namespace app {

/// What the command line asks for.
struct Arguments {
    bool isHelp = false;
    bool isHeadless = false;
    bool isOffscreen = false;
    bool showsPhysics = false;
    bool helpsToAim = false;
    bool hasFingers = false;
    bool isDebug = false;
    bool isReplicated = false;
    bool printsTally = false;
    bool hasIdlePerson = false;
    bool hovers = false; // that person
    std::string server;  // whose matches are played; empty to play here
    int32_t serverPort = 0;
    bool showsMenu = false;
    bool showsPanels = false;            // for testers, all on one sheet
    bool showsWindows = false;           // of the menu, all on one sheet
    std::optional<game::EGameMode> mode; // deathmatch, and in a series all of them
    std::string variant;                 // the usual one
    std::string language;
    std::string map;             // any
    int32_t series = 0;          // how many matches to play of each mode
    std::optional<int32_t> wins; // that the first player has behind it
    float seconds = 0;           // of game time; 0 until the match is over or the window closed
    std::string screenshot;      // the file for the last frame; empty for none
    int32_t width = 1280;        // of the picture, in pixels
    int32_t height = 720;
    int32_t seed = 0; // 0 in a window: a new one each time
    std::string view = "eyes";
    int32_t player = 1;                       // whom the window follows
    std::vector<std::array<float, 5>> places; // that the last frame is seen from instead: x, y, z, yaw, pitch
    std::vector<std::string> presses;         // names of controls, before that frame
    std::string record;                       // the file for the match; empty for none
    bool recordsStates = false;               // and not inputs
    std::string replay;                       // the recording to be seen; empty for none
    float from = 0;                           // the second from which on
    std::string profile;                      // the sample player that the menu is for; empty for a new one
};

/// Throws core::ArgumentError for what it doesn't know, and for what would have no effect.
Arguments ParseArguments(std::span<const char* const> texts);

std::string HelpText();

} // namespace app
