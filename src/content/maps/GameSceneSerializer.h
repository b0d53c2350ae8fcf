#pragma once

#include "content/maps/Points.h"
#include "core/config/ConfigFileSaver.h"

#include <functional>

// Builds the record of a map from its points, one kind at a time.

namespace content {

/// Adds points to the record of a map, after existing points of the same kind.
using GameSceneDataSerializable = std::function<void(game::GameSceneConfigData& record)>;

/// Sets the spawn points of all teams, replacing existing ones.
GameSceneDataSerializable SpawnPointsTeamView(core::Dictionary<game::EPlayerTeam, Points> points);
GameSceneDataSerializable SpawnPointsPlayersView(Points points);
GameSceneDataSerializable SniperPointsView(game::EPlayerTeam team, Points points);
GameSceneDataSerializable PointsOfInterestView(Points points);
GameSceneDataSerializable SpawnPointsFlagView(Points points);
GameSceneDataSerializable SpawnPointsBombView(std::vector<game::BombSpawnPointData> points);
/// Adds capture points. Each is named with the letter at its index in `pointNames`, in upper case, or with a space if
/// there is none.
GameSceneDataSerializable SpawnPointsCaptureView(const std::string& pointNames, const Points& points);
/// Adds points with loot. Each point holds one of these items, chosen at random.
GameSceneDataSerializable SpawnPointsLootView(const Points& points, const std::vector<game::ItemSpawnChance>& chances);
GameSceneDataSerializable BlockingBarrierPointView(Points points);
GameSceneDataSerializable WaypointsPointView(std::vector<game::WaypointSpawnData> points);

/// Adds the points of a map with two equal halves: spawn points, and objectives in the centre and on either side.
GameSceneDataSerializable SymmetricPoints(const Points& soloSpawns, const Points& alphaSpawns,
                                          const game::SpawnPointInfo& centre, const game::SpawnPointInfo& side);

namespace GameSceneSerializer {

game::GameSceneConfigData Collect(const std::string& map, const std::vector<GameSceneDataSerializable>& points);
/// Returns the record as it is stored. If the map has no points, logs a warning and returns a record without content.
core::ConfigSerializeData Serialize(const std::string& map, const game::GameSceneConfigData& record);

} // namespace GameSceneSerializer
} // namespace content
