#pragma once

#include "content/maps/Points.h"
#include "core/config/ConfigFileSaver.h"

#include <functional>

// The record of a map is put together from its points, kind by kind.

namespace content {

/// Adds points to the record of a map, behind those of the same kind.
using GameSceneDataSerializable = std::function<void(game::GameSceneConfigData& record)>;

/// The points of all teams, which replace what was there.
GameSceneDataSerializable SpawnPointsTeamView(core::Dictionary<game::EPlayerTeam, Points> points);
GameSceneDataSerializable SpawnPointsPlayersView(Points points);
GameSceneDataSerializable SniperPointsView(game::EPlayerTeam team, Points points);
GameSceneDataSerializable PointsOfInterestView(Points points);
GameSceneDataSerializable SpawnPointsFlagView(Points points);
GameSceneDataSerializable SpawnPointsBombView(std::vector<game::BombSpawnPointData> points);
/// Each gets the letter of its place, in upper case, or a blank.
GameSceneDataSerializable SpawnPointsCaptureView(const std::string& pointNames, const Points& points);
/// The points at each of which one of these items lies.
GameSceneDataSerializable SpawnPointsLootView(const Points& points, const std::vector<game::ItemSpawnChance>& chances);
GameSceneDataSerializable BlockingBarrierPointView(Points points);
GameSceneDataSerializable WaypointsPointView(std::vector<game::WaypointSpawnData> points);

/// What every map has whose halves are alike: where people appear, and the goals in the centre and at either side.
GameSceneDataSerializable SymmetricPoints(const Points& loneSpawns, const Points& alphaSpawns,
                                          const game::SpawnPointInfo& centre, const game::SpawnPointInfo& side);

namespace GameSceneSerializer {

game::GameSceneConfigData Collect(const std::string& map, const std::vector<GameSceneDataSerializable>& points);
/// Writes the record as it is stored. A map that nobody gave points is warned of, and has no content.
core::ConfigSerializeData Serialize(const std::string& map, const game::GameSceneConfigData& record);

} // namespace GameSceneSerializer
} // namespace content
