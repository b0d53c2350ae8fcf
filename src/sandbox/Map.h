#pragma once

#include "core/config/GameSceneConfigData.h"
#include "physics/binding/PhysViewSync.h"
#include "physics/scene/PhysSceneInfo.h"
#include "platform/drawing/Color.h"

namespace sandbox {

/// Grey for those without a team.
platform::Color TeamColor(core::EPlayerTeam team);

/// Shows each transform of a physics scene by its colliders, coloured by its tag. Returns the objects in its order.
physics::ViewTransforms BuildMap(platform::Scene& scene, const physics::PhysSceneInfo& info);

/// Marks where teams appear and what they fight for.
void BuildPoints(platform::Scene& scene, const core::GameSceneConfigData& points);

} // namespace sandbox
