#pragma once

#include <BulletCollision/CollisionDispatch/btDefaultCollisionConfiguration.h>

namespace core {

/// Reserves memory for 512 pairs of touching objects, which is enough for a match, instead of Bullet's default of 4096.
/// Memory for any more is allocated one by one.
inline btDefaultCollisionConstructionInfo CollisionMemory() {
    btDefaultCollisionConstructionInfo memory;
    memory.m_defaultMaxPersistentManifoldPoolSize = 512;
    return memory;
}

} // namespace core
