#pragma once

#include "game/modes/GameModes.h"
#include "game/online/ReplaysSettings.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace app {

/// Receives one or more complete lines of output, including their line breaks.
using PrintLine = std::function<void(std::string_view line)>;

struct HeadlessSettings {
    game::EGameMode mode = game::EGameMode::Deathmatch;
    std::string variant; // empty for the standard variant
    std::string map;     // empty for any map
    float seconds = 0;   // of game time; 0 plays to the end
    int32_t seed = 1;
    bool printsTally = false;   // statistics for each player
    bool hasIdlePerson = false; // the first player does nothing; otherwise all players are bots
    bool hovers = false;        // the idle player flies whenever possible
    // Number of earlier wins of a simulated beginner, who replaces the first player; nullopt for none.
    std::optional<int32_t> beginnersWins;
    game::ReplaysSettings replays; // whether and how the match is recorded
    std::string replay;            // recording to play instead of a new match; empty for none
};

/// Plays a match or a recording without a window. Prints events as they happen, and finally the result and a hash of
/// the match's state. The same settings always print the same lines, except for the update times in the tally.
void RunHeadless(const HeadlessSettings& settings, const PrintLine& print);

} // namespace app
