#pragma once

#include "physics/queries/IPhysAPI.h"
#include "players/movement/PlayerRigidbody.h"

namespace players {

/// Feels for the ground under one body, with a sphere of about the body's width.
class GroundTester {
public:
    /// The body's shape must be a capsule.
    GroundTester(const physics::PhysRigidbodyObject& body, const RigidbodyPlayerControllerSettings& settings);

    /// Feels straight down from the middle of a body that stands at the origin.
    bool Test(physics::IPhysAPI& physics, const core::Vector3& origin, physics::RaycastHitResult& hit);

    /// How far above the ground the feet are, when the test found it at that distance.
    float Clearance(float groundDistance) const { return groundDistance - _halfHeight; }

    /// Whether the feet touch what was found at that distance.
    bool IsTouching(float groundDistance) const { return Clearance(groundDistance) < 0.01f; }

private:
    float _halfHeight;
    core::Vector3 _center;
    float _distance;
    int _mask;
    btSphereShape _sphere;
    btCollisionWorld::ClosestConvexResultCallback _callback; // used again by every test
};

} // namespace players
