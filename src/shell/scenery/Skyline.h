#pragma once

#include "platform/scene/SceneObject.h"

namespace shell {

/// Adds a distant town around the scene. The closest buildings are `minDistance` metres away.
void AddSkyline(platform::SceneObject& parent, float minDistance);

} // namespace shell
