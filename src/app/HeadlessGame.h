#pragma once

#include "game/modes/GameModes.h"
#include "game/online/ReplaysSettings.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace app {

/// Takes a finished line, with its line break.
using PrintLine = std::function<void(std::string_view line)>;

struct HeadlessSettings {
    game::EGameMode mode = game::EGameMode::Deathmatch;
    std::string variant; // empty for the usual one
    std::string map;     // empty for any
    float seconds = 0;   // of game time; 0 plays to the end
    int32_t seed = 1;
    bool printsTally = false;             // how each player fared
    bool hasIdlePerson = false;           // the first player does nothing; else all are bots
    bool hovers = false;                  // but fly whenever it can
    std::optional<int32_t> beginnersWins; // of a beginner, who is the first player then
    game::ReplaysSettings replays;        // whether the match is recorded
    std::string replay;                   // the recording that is played in place of all that; empty for none
};

/// Plays a match of ten without a window. Tells its story as it happens, and last its result and a hash of its state:
/// the same settings give the same lines.
void RunHeadless(const HeadlessSettings& settings, const PrintLine& print);

} // namespace app
