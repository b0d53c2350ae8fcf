#pragma once

#include "core/entities/EntityIdDatabase.h"
#include "physics/PhysTransform.h"

namespace physics {

/// Where each entity is.
using ITransformDatabase = core::IEntityIdDatabase<PhysTransform>;
using TransformDatabase = core::AEntityIdDatabase<PhysTransform>;

} // namespace physics
