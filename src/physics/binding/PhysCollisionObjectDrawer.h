#pragma once

#include "physics/PhysCollisionObject.h"

#include <LinearMath/btIDebugDraw.h>

namespace physics::PhysCollisionObjectDrawer {

/// Draws the object's shapes at their current positions: triggers in green, all others in yellow, and disabled bodies
/// darker.
void DrawGizmos(const APhysCollisionObject& object, btIDebugDraw& draw);
void DrawShape(const btCollisionShape& shape, const btTransform& pose, const btVector3& color, btIDebugDraw& draw);

} // namespace physics::PhysCollisionObjectDrawer
