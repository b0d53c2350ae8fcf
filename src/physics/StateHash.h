#pragma once

#include <cstdint>

namespace physics {

class PhysWorldBullet;

/// The hash is the same for two worlds whose transforms and bodies are the same, bit for bit.
uint64_t StateHash(const PhysWorldBullet& world);

} // namespace physics
