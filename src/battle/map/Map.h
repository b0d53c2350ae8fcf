#pragma once

#include "core/config/IConfigReader.h"
#include "core/ids/PlayerTeam.h"
#include "platform/drawing/DrawList.h"
#include "platform/scene/SceneTree.h"

namespace battle {

/// Adds a child that shows a mesh.
platform::SceneObject& AddPart(platform::SceneObject& parent, const core::Vector3& position, const core::Vector3& size,
                               std::shared_ptr<const platform::Mesh> mesh, const platform::Material& material);

/// Grey for those without a team.
platform::Color TeamColor(core::EPlayerTeam team);

/// The steps that build the scene of a map from its records, as it is seen. The reader lives as long as the tree.
std::vector<platform::SceneStep> MapSteps(const core::IConfigReader& reader, const std::string& name);

} // namespace battle
