#pragma once

#include "bots/navigation/MakeNavMesh.h"
#include "content/maps/Pieces.h"
#include "game/scenes/GameSceneConfigData.h"

namespace content::Depot {

inline constexpr const char* Name = "Depot";

/// Far below the floor, because the depot has no water.
inline constexpr float WaterLevel = -50;
/// Slightly more than a body's radius below the roof. The search for a place to stand begins at this height and goes
/// downwards, so it must start inside the building.
inline constexpr float HighestHeight = 5.8f;

std::vector<Piece> Pieces();
/// Returns the points where players, loot and objectives appear.
game::GameSceneConfigData Record();
/// Returns the places where bots jump down.
std::vector<bots::NavLink> Links();

} // namespace content::Depot
