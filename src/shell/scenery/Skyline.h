#pragma once

#include "platform/scene/SceneObject.h"

namespace shell {

/// Adds a distant town around the scene. The closest buildings are `nearest` metres away.
void AddSkyline(platform::SceneObject& parent, float nearest);

} // namespace shell
