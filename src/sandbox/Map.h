#pragma once

#include "core/config/GameSceneConfigData.h"
#include "physics/scene/PhysSceneInfo.h"
#include "platform/drawing/DrawList.h"

namespace sandbox {

/// Adds a child that shows a mesh.
platform::SceneObject& AddPart(platform::SceneObject& parent, const core::Vector3& position, const core::Vector3& size,
                               std::shared_ptr<const platform::Mesh> mesh, const platform::Material& material);

/// Grey for those without a team.
platform::Color TeamColor(core::EPlayerTeam team);

/// Shows each transform of a physics scene by its colliders, coloured by its tag.
void BuildMap(platform::Scene& scene, const physics::PhysSceneInfo& info);

/// Marks where teams appear and what they fight for.
void BuildPoints(platform::Scene& scene, const core::GameSceneConfigData& points);

} // namespace sandbox
