#pragma once

#include "bots/navigation/MakeNavMesh.h"
#include "content/maps/Pieces.h"
#include "game/scenes/GameSceneConfigData.h"
#include "match/modes/royale/AirplanePlanner.h"

namespace content::Arena {

inline constexpr const char* Name = "Arena";

/// The water is below the floor of the pit, and above the floor of the pools.
inline constexpr float WaterLevel = -1.5f;

/// A height above all pieces, from which the game searches for dry land when a player falls into the water.
inline constexpr float HighestHeight = 30;

std::vector<Piece> Pieces();
/// Returns the points where players, loot and objectives appear.
game::GameSceneConfigData Record();
/// Returns the places where bots jump down or over gaps.
std::vector<bots::NavLink> Links();
/// Returns the airplane's flight over the map. Players who don't steer land inside the walls, wherever they jump.
match::AirplaneSettings Flight();

} // namespace content::Arena
