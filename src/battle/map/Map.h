#pragma once

#include "core/config/IConfigReader.h"
#include "platform/collision/Collider.h"
#include "platform/drawing/DrawList.h"
#include "platform/scene/SceneTree.h"

namespace battle {

/// Adds a child that shows a mesh.
platform::SceneObject& AddPart(platform::SceneObject& parent, const core::Vector3& position, const core::Vector3& size,
                               std::shared_ptr<const platform::Mesh> mesh, const platform::Material& material);

/// The steps that build the scene of a map from its records, as it is seen and as rays meet it. Colliders and reader
/// live as long as the tree.
std::vector<platform::SceneStep> MapSteps(platform::Colliders& colliders, const core::IConfigReader& reader,
                                          const std::string& name);

} // namespace battle
