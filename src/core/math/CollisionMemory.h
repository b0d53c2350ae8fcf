#pragma once

#include <BulletCollision/CollisionDispatch/btDefaultCollisionConfiguration.h>

namespace core {

/// Reserves memory for 512 pairs of touching objects, which is enough for a match, instead of the physics engine's
/// default of 4096. Memory for further pairs is allocated one pair at a time.
inline btDefaultCollisionConstructionInfo CollisionMemory() {
    btDefaultCollisionConstructionInfo memory;
    memory.m_defaultMaxPersistentManifoldPoolSize = 512;
    return memory;
}

} // namespace core
