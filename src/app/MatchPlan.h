#pragma once

#include "players/registry/PlayerInfo.h"

#include <string>

namespace app {

/// The command-line options that describe a match.
struct MatchArguments {
    game::EGameMode mode = game::EGameMode::Deathmatch;
    std::string variant; // empty for the standard variant
    std::string map;     // empty for any map
    int32_t seed = 0;
};

/// Returns the match that these options describe. If no map is given, the seed determines it; with seed 0, it stays
/// game::AnyMap. Throws core::ArgumentError for a variant or map that the mode doesn't have.
players::MatchInfo PlanMatch(const MatchArguments& arguments);

} // namespace app
