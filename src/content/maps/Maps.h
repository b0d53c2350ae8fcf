#pragma once

#include "bots/navigation/MakeNavMesh.h"
#include "content/maps/Pieces.h"
#include "game/scenes/GameSceneConfigData.h"
#include "game/scenes/SceneInfo.h"
#include "match/modes/royale/AirplanePlanner.h"

namespace content {

/// A map with all its stored data, and the modes that it is played in.
struct Map {
    std::string Name;
    std::string Ambience; // background sound
    float WaterLevel = 0;
    float HighestHeight = 0; // above everything that players can stand on; the search for dry land starts here
    std::vector<Piece> Pieces;
    game::GameSceneConfigData Points;
    std::vector<bots::NavLink> Links;
    std::optional<match::AirplaneSettings> Flight; // only for maps with an airplane
    /// The scene id of the map in each mode.
    std::vector<std::pair<game::EGameMode, game::EScene>> Scenes;
};

/// Returns all maps of the game. A new map needs a row in Maps.cpp. The modes in that row then choose at random between
/// it and their other maps.
const std::vector<Map>& Maps();

} // namespace content
