#pragma once

#include <BulletCollision/CollisionDispatch/btDefaultCollisionConfiguration.h>

namespace core {

/// Memory for as many contacts as a match has at a time, not for eight times that. Any more are found memory for one by
/// one.
inline btDefaultCollisionConstructionInfo CollisionMemory() {
    btDefaultCollisionConstructionInfo memory;
    memory.m_defaultMaxPersistentManifoldPoolSize = 512;
    return memory;
}

} // namespace core
