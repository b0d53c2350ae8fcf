#pragma once

#include "platform/scene/SceneObject.h"
#include "shell/scenery/Scenery.h"
#include "shell/scenery/props/Props.h"

#include <span>

namespace shell {

inline core::Vector3 ToVector(const Triple& triple) {
    return {triple[0], triple[1], triple[2]};
}
/// Returns the transforms of all props in the row.
std::vector<btTransform> PlacesOf(const PropPlacement& placement);
core::Vector3 SizeOf(const PropPlacement& placement, const PropKind& kind);

/// Adds props outside the areas of a map, e.g. in the menu. A prop that names no paint gets the paint "Stone".
void AddProps(platform::SceneObject& parent, std::span<const PropPlacement> things);

} // namespace shell
