#pragma once

#include "players/registry/PlayerInfo.h"

#include <string>

namespace app {

/// The command line's words for a match.
struct MatchArguments {
    game::EGameMode mode = game::EGameMode::Deathmatch;
    std::string variant; // empty for the usual one
    std::string map;     // empty for any
    int32_t seed = 0;
};

/// The match that is played for these words. With a seed the map follows from it, unless one is named. Throws
/// core::ArgumentError for a variant or a map that the mode doesn't have.
players::MatchInfo PlanMatch(const MatchArguments& words);

} // namespace app
