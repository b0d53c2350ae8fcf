#pragma once

#include "bots/navigation/MakeNavMesh.h"
#include "content/maps/Pieces.h"
#include "game/scenes/GameSceneConfigData.h"

namespace content::Depot {

inline constexpr const char* Name = "Depot";

/// Deep below the floor: the depot is dry.
inline constexpr float WaterLevel = -50;
/// A height below the roof, by half a body's width.
inline constexpr float HighestHeight = 5.8f;

std::vector<Piece> Pieces();
/// The points where players, loot and goals appear.
game::GameSceneConfigData Record();
/// The places where bots jump down.
std::vector<bots::NavLink> Links();

} // namespace content::Depot
