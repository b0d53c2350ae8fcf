#pragma once

#include "bots/navigation/MakeNavMesh.h"
#include "game/scenes/GameSceneConfigData.h"

namespace content {

using Points = std::vector<game::SpawnPointInfo>;

/// Returns a point that faces another one, without looking up or down.
game::SpawnPointInfo At(const core::Vector3& position, const core::Vector3& lookAt);

/// Returns the point rotated by 180 degrees about the map's centre.
game::SpawnPointInfo Rotated(const game::SpawnPointInfo& point);
Points Rotated(const Points& points);

/// Returns the points of one half, followed by their counterparts in the other half.
Points BothHalves(Points half);
std::vector<bots::NavLink> BothHalves(const std::vector<bots::NavLink>& half);

} // namespace content
