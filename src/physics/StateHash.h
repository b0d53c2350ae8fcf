#pragma once

#include <cstdint>

namespace physics {

class PhysWorldBullet;

/// Returns a hash of all transforms and bodies. It is the same for two worlds only if these are equal bit for bit.
uint64_t StateHash(const PhysWorldBullet& world);

} // namespace physics
