#pragma once

#include "bots/navigation/MakeNavMesh.h"
#include "content/maps/Pieces.h"
#include "game/scenes/GameSceneConfigData.h"
#include "match/modes/royale/AirplanePlanner.h"

namespace content::Arena {

inline constexpr const char* Name = "Arena";

/// Below the pit's floor and above the pools'.
inline constexpr float WaterLevel = -1.5f;

/// Above every piece: from here the shore is looked for.
inline constexpr float HighestHeight = 30;

std::vector<Piece> Pieces();
/// The points where players, loot and goals appear.
game::GameSceneConfigData Record();
/// Where bots jump over gaps or down.
std::vector<bots::NavLink> Links();
/// Along the map. Whoever jumps and does nothing lands inside its walls, wherever he jumped.
match::AirplaneSettings Flight();

} // namespace content::Arena
