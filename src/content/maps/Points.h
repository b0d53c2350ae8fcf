#pragma once

#include "bots/navigation/MakeNavMesh.h"
#include "game/scenes/GameSceneConfigData.h"

namespace content {

using Points = std::vector<game::SpawnPointInfo>;

/// A point on the ground whose look is level and towards another.
game::SpawnPointInfo At(const core::Vector3& position, const core::Vector3& lookAt);

/// The point turned half round the map's centre.
game::SpawnPointInfo Turned(const game::SpawnPointInfo& point);
Points Turned(const Points& points);

/// The points of one half and those of the other.
Points Both(Points half);
std::vector<bots::NavLink> Both(const std::vector<bots::NavLink>& half);

} // namespace content
