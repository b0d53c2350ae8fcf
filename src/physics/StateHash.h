#pragma once

#include <cstdint>

namespace physics {

class PhysWorldBullet;

/// Returns a hash of all transforms and simulated bodies, which shows whether two worlds are identical bit for bit.
uint64_t StateHash(const PhysWorldBullet& world);

} // namespace physics
