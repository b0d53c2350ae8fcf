#pragma once

#include "battle/tutorial/SignRecords.h"
#include "content/maps/Pieces.h"
#include "game/scenes/GameSceneConfigData.h"

/// The training ground, where a new player's first match leads from a boat shed through a harbour to a ship.
namespace content::Training {

inline constexpr const char* Name = "Training";
inline constexpr float WaterLevel = -1.4f;
inline constexpr float HighestHeight = 20;
inline constexpr float Quay = 4.8f; // how high ships lie above the yard

std::vector<Piece> Pieces();
game::GameSceneConfigData Record();
/// What shows the way, one task after the other.
battle::TutorialSigns Signs();

} // namespace content::Training
