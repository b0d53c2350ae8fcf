#pragma once

#include "platform/drawing/Color.h"
#include "platform/scene/SceneObject.h"

namespace platform {

enum class ChestKind { Bronze, Silver, Gold };

/// Stands closed on its object's place, with its lock ahead.
void BuildChest(SceneObject& chest, ChestKind kind);
/// Opens the lid from closed, 0, to wide open, 1; a little more for the swing.
void OpenChest(const SceneObject& chest, float share);
/// What shines in it: through the joint below the lid, and out of it when it is open. 0 is dark.
void LightChest(const SceneObject& chest, const Color& color, float strength);

} // namespace platform
