#pragma once

#include "bots/navigation/MakeNavMesh.h"
#include "content/maps/Pieces.h"
#include "game/scenes/GameSceneConfigData.h"
#include "match/modes/royale/AirplanePlanner.h"

namespace content::Arena {

inline constexpr const char* Name = "Arena";

/// The water lies below the pit's floor and above the pools'.
inline constexpr float WaterLevel = -1.5f;

/// A height above every piece: from here the shore is looked for.
inline constexpr float HighestHeight = 30;

std::vector<Piece> Pieces();
/// The points where players, loot and goals appear.
game::GameSceneConfigData Record();
/// The places where bots jump over gaps or down.
std::vector<bots::NavLink> Links();
/// The flight along the map. Whoever jumps and does nothing lands inside its walls, wherever he jumped.
match::AirplaneSettings Flight();

} // namespace content::Arena
