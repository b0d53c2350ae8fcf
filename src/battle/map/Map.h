#pragma once

#include "core/config/IConfigReader.h"
#include "platform/collision/Collider.h"
#include "platform/drawing/DrawList.h"
#include "platform/scene/SceneTree.h"

namespace battle {

/// Returns the steps that build a map's scene from its config records, including colliders for ray casts. `colliders`
/// and `reader` must outlive the scene.
std::vector<platform::SceneStep> MapSteps(platform::Colliders& colliders, const core::IConfigReader& reader,
                                          const std::string& name);

} // namespace battle
