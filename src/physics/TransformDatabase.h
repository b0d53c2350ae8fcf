#pragma once

#include "core/entities/EntityIdDatabase.h"
#include "physics/PhysTransform.h"

namespace physics {

/// The transforms of all entities.
using ITransformDatabase = core::IEntityIdDatabase<PhysTransform>;
using TransformDatabase = core::AEntityIdDatabase<PhysTransform>;

} // namespace physics
