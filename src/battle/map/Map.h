#pragma once

#include "core/config/IConfigReader.h"
#include "platform/collision/Collider.h"
#include "platform/drawing/DrawList.h"
#include "platform/scene/SceneTree.h"

namespace battle {

/// The steps that build the scene of a map from its records, as it is seen and as rays meet it. Colliders and reader
/// live as long as the tree.
std::vector<platform::SceneStep> MapSteps(platform::Colliders& colliders, const core::IConfigReader& reader,
                                          const std::string& name);

} // namespace battle
