#pragma once

#include "core/math/Vectors.h"

#include <cstdint>
#include <span>
#include <vector>

namespace physics {
class PhysWorldBullet;
}

namespace bots {

/// A way over a gap or down from an edge: where the run-up begins, and where one lands.
struct NavLink {
    core::Vector3 From;
    core::Vector3 To;
};

/// Finds the ground on which a player's body can walk among the solid objects of the world, as far as it can be reached
/// from the starts and over the links. Gives the bytes that a NavMesh reads. A start or link where nobody can stand is
/// an error.
std::vector<uint8_t> MakeNavMesh(const physics::PhysWorldBullet& world, std::span<const core::Vector3> starts,
                                 std::span<const NavLink> links);

} // namespace bots
