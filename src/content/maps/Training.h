#pragma once

#include "battle/tutorial/SignRecords.h"
#include "content/maps/Pieces.h"
#include "game/scenes/GameSceneConfigData.h"

/// The training ground. A new player's first match takes them from a boat shed through a harbour to a ship.
namespace content::Training {

inline constexpr const char* Name = "Training";
inline constexpr float WaterLevel = -1.4f;
inline constexpr float HighestHeight = 20;
inline constexpr float Quay = 4.8f; // height of the quay above the yard

std::vector<Piece> Pieces();
game::GameSceneConfigData Record();
/// Returns the signs that show the way to each task, in order.
battle::TutorialSigns Signs();

} // namespace content::Training
