#pragma once

#include "players/registry/PlayerInfo.h"

#include <string>

namespace app {

/// What is played for these words of the command line. With a seed the map follows from it, unless one is named.
/// Throws core::ArgumentError for a map on which the mode isn't played.
players::MatchInfo PlanMatch(game::EGameMode mode, const std::string& map, int32_t seed);

} // namespace app
