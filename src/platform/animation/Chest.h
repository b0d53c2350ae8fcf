#pragma once

#include "platform/drawing/Color.h"
#include "platform/scene/SceneObject.h"

namespace platform {

enum class ChestKind { Bronze, Silver, Gold };

/// Builds a closed chest at the object's origin, with its lock in front.
void BuildChest(SceneObject& chest, ChestKind kind);
/// Opens the lid: 0 is closed, 1 is wide open. Values slightly above 1 make it overshoot.
void OpenChest(const SceneObject& chest, float share);
/// Lights up the inside of the chest. The light shows through the gap below the lid, and from above once the chest is
/// open. A strength of 0 is dark.
void LightChest(const SceneObject& chest, const Color& color, float strength);

} // namespace platform
