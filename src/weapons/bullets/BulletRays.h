#pragma once

#include "core/ids/Ids.h"
#include "core/math/Geometry.h"
#include "physics/queries/IPhysAPI.h"

namespace weapons {

/// Finds the first object along the ray that doesn't belong to the owner.
bool RaycastPastOwner(physics::IPhysAPI& physics, core::Ray ray, float distance, int layerMask, bool queryTriggers,
                      core::EntityId ownerId, physics::RaycastHitResult& hit);

} // namespace weapons
