/*
 * Runs ray, shape and box queries on one Bullet world. The reference to the world is its only
 * state, so queries keep nothing between calls and may come in any order. Sphere and capsule
 * casts, and the box cast of the interface, build their shape and go through ShapeCast; the others
 * reach the world directly.
 */
#pragma once

#include "physics/queries/IPhysAPI.h"

namespace physics {

class PhysWorldBullet;

/// Implements queries with Bullet's ray and sweep tests. Nothing is hit in a disposed world.
class PhysAPI final : public IPhysAPI {
public:
    // The world is referenced, not owned, and must outlive this object.
    explicit PhysAPI(PhysWorldBullet& world) : _world(world) {}

    // Hides the shorter Raycast overloads of IPhysAPI, which need a reference to the interface.
    bool Raycast(const core::Vector3& origin, const core::Vector3& direction, RaycastHitResult& hit, float maxDistance,
                 int layerMask, bool queryTriggers, std::span<const btCollisionObject* const> ignored) const override;
    bool SphereCast(const core::Vector3& origin, float radius, const core::Vector3& direction, RaycastHitResult& hit,
                    float maxDistance, int layerMask) const override;
    bool CapsuleCast(const core::Vector3& point1, const core::Vector3& point2, float radius,
                     const core::Vector3& direction, RaycastHitResult& hit, float maxDistance,
                     int layerMask) const override;
    bool ShapeCast(const core::Vector3& origin, const core::Vector3& direction, const btConvexShape& shape,
                   btCollisionWorld::ClosestConvexResultCallback& callback, RaycastHitResult& hit, float maxDistance,
                   int layerMask) const override;
    int OverlapBoxNonAlloc(const core::Vector3& center, const core::Vector3& halfExtents,
                           const core::Quaternion& orientation, int layerMask,
                           std::vector<std::shared_ptr<PhysTransform>>& overlapped) const override;
    core::Vector3 Gravity() const override;
    void SetGravity(const core::Vector3& gravity) override;

private:
    PhysWorldBullet& _world;
};

} // namespace physics
