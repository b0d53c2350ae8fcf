#pragma once

#include "core/math/Vectors.h"

#include <cstdint>
#include <span>
#include <vector>

namespace physics {
class PhysWorldBullet;
}

namespace bots {

/// A link over a gap or down from an edge, from the start of the run-up to the landing.
struct NavLink {
    core::Vector3 From;
    core::Vector3 To;
};

/// Builds a navigation mesh from the solid objects in the world. It contains the ground where players can walk, as far
/// as it is connected to one of `starts` or to either end of a link. Returns the bytes that NavMesh reads. Throws if
/// nobody can stand at a start or at either end of a link.
std::vector<uint8_t> MakeNavMesh(const physics::PhysWorldBullet& world, std::span<const core::Vector3> starts,
                                 std::span<const NavLink> links);

} // namespace bots
