#pragma once

#include "platform/scene/SceneObject.h"

namespace shell {

/// Adds the town that stands far away around whatever is played or shown, from this many metres on.
void AddSkyline(platform::SceneObject& parent, float nearest);

} // namespace shell
