#pragma once

#include "physics/PhysCollisionObject.h"

#include <LinearMath/btIDebugDraw.h>

namespace physics::PhysCollisionObjectDrawer {

/// Draws the object's shapes where they are in the world: triggers green, others yellow, and dark the bodies that are
/// out of the world.
void DrawGizmos(const APhysCollisionObject& object, btIDebugDraw& draw);
void DrawShape(const btCollisionShape& shape, const btTransform& place, const btVector3& color, btIDebugDraw& draw);

} // namespace physics::PhysCollisionObjectDrawer
