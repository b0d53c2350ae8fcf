#pragma once

#include "platform/scene/SceneObject.h"
#include "shell/scenery/Scenery.h"
#include "shell/scenery/kit/Kit.h"

#include <span>

namespace shell {

inline core::Vector3 ToVector(const Triple& triple) {
    return {triple[0], triple[1], triple[2]};
}
/// The places of each thing in its row.
std::vector<btTransform> PlacesOf(const SceneryThing& thing);
core::Vector3 SizeOf(const SceneryThing& thing, const KitKind& kind);

/// Shows things that lie in no area of a map: each names its own paints.
void AddThings(platform::SceneObject& parent, std::span<const SceneryThing> things);

} // namespace shell
