#pragma once

#include "physics/queries/IPhysAPI.h"
#include "players/movement/PlayerRigidbody.h"

namespace players {

/// Measures the distance to the ground under a body, by casting a sphere of about the body's width.
class GroundTester {
public:
    /// Throws if the body's shape isn't a capsule.
    GroundTester(const physics::PhysRigidbodyObject& body, const RigidbodyPlayerControllerSettings& settings);

    /// Casts the sphere straight down from the middle of a body whose feet are at `origin`. Returns whether it hit
    /// anything.
    bool Test(physics::IPhysAPI& physics, const core::Vector3& origin, physics::RaycastHitResult& hit);

    /// Returns the height of the feet above the ground, given a distance measured by Test.
    float Clearance(float groundDistance) const { return groundDistance - _halfHeight; }

    /// Whether the feet touch the ground, given a distance measured by Test.
    bool IsTouching(float groundDistance) const { return Clearance(groundDistance) < 0.01f; }

private:
    float _halfHeight;
    core::Vector3 _center;
    float _distance;
    int _mask;
    btSphereShape _sphere;
    btCollisionWorld::ClosestConvexResultCallback _callback; // reused by every test
};

} // namespace players
