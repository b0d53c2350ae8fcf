#pragma once

#include "core/ids/Ids.h"
#include "core/math/Geometry.h"
#include "physics/queries/IPhysAPI.h"

namespace weapons {

/// Finds the first thing on the way that is not the owner's own.
bool RaycastPastOwner(physics::IPhysAPI& physics, core::Ray ray, float distance, int layerMask, bool queryTriggers,
                      core::EntityId ownerId, physics::RaycastHitResult& hit);

} // namespace weapons
