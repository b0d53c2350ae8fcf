#pragma once

#include <cstdint>

namespace physics {

class PhysWorldBullet;

/// Returns a hash of all transforms and bodies. Two worlds have the same hash only if they are equal bit for bit.
uint64_t StateHash(const PhysWorldBullet& world);

} // namespace physics
