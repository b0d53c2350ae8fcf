#pragma once

#include "platform/scene/SceneObject.h"
#include "shell/scenery/Scenery.h"
#include "shell/scenery/props/Props.h"

#include <span>

namespace shell {

inline core::Vector3 ToVector(const Triple& triple) {
    return {triple[0], triple[1], triple[2]};
}
/// Returns the transform of each prop in the placement.
std::vector<btTransform> TransformsOf(const PropPlacement& placement);
core::Vector3 SizeOf(const PropPlacement& placement, const PropKind& kind);

/// Adds props that don't belong to a map's areas, e.g. in the menu. Props without a paint of their own are painted
/// "Stone".
void AddProps(platform::SceneObject& parent, std::span<const PropPlacement> placements);

} // namespace shell
