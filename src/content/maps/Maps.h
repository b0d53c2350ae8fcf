#pragma once

#include "bots/navigation/MakeNavMesh.h"
#include "content/maps/Pieces.h"
#include "game/scenes/GameSceneConfigData.h"
#include "game/scenes/SceneInfo.h"
#include "match/modes/royale/AirplanePlanner.h"

namespace content {

/// A map with all that is stored of it, and who plays there.
struct Map {
    std::string Name;
    std::string Ambience; // the sound that is heard when nothing happens
    float WaterLevel = 0;
    float HighestHeight = 0; // above all one can stand on, and free: from here the shore is looked for
    std::vector<Piece> Pieces;
    game::GameSceneConfigData Points;
    std::vector<bots::NavLink> Links;
    std::optional<match::AirplaneSettings> Flight; // over maps that one jumps onto
    /// Each mode knows the map by a scene number of its own.
    std::vector<std::pair<game::EGameMode, game::EScene>> Scenes;
};

/// All maps of the game. A new one needs a row in Maps.cpp, and is then drawn for its modes.
const std::vector<Map>& Maps();

} // namespace content
