#pragma once

#include "platform/scene/SceneObject.h"
#include "shell/scenery/Scenery.h"
#include "shell/scenery/props/Props.h"

#include <span>

namespace shell {

inline core::Vector3 ToVector(const Triple& triple) {
    return {triple[0], triple[1], triple[2]};
}
/// The places of each thing in its row.
std::vector<btTransform> PlacesOf(const PropPlacement& placement);
core::Vector3 SizeOf(const PropPlacement& placement, const PropKind& kind);

/// Shows things that lie in no area of a map: each names its own paints.
void AddProps(platform::SceneObject& parent, std::span<const PropPlacement> things);

} // namespace shell
