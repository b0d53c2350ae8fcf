#pragma once

#include "core/math/Geometry.h"
#include "core/math/Vectors.h"

#include <btBulletCollisionCommon.h>
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

namespace physics {

class PhysTransform;

struct RaycastHitResult {
    float distance = 0; // from the start of the cast, or from just behind the last trigger if any were skipped
    core::Vector3 point;
    core::Vector3 normal;
    std::shared_ptr<PhysTransform> collider; // null if nothing was hit
};

/// Queries against the physics world. Casts never find objects on layer 2, "Ignore Raycast"; only the box overlap can.
class IPhysAPI {
public:
    virtual ~IPhysAPI() = default;

    static constexpr float DefaultDistance = 100;
    static constexpr int AllLayers = -1;

    /// Passes through the `ignored` objects, and through triggers unless `queryTriggers` is set.
    virtual bool Raycast(const core::Vector3& origin, const core::Vector3& direction, RaycastHitResult& hit,
                         float maxDistance = DefaultDistance, int layerMask = AllLayers, bool queryTriggers = false,
                         std::span<const btCollisionObject* const> ignored = {}) const = 0;

    // Shape casts also hit triggers.
    virtual bool SphereCast(const core::Vector3& origin, float radius, const core::Vector3& direction,
                            RaycastHitResult& hit, float maxDistance, int layerMask) const = 0;
    /// The capsule is always upright. Its straight part is as long as the distance between the points.
    virtual bool CapsuleCast(const core::Vector3& point1, const core::Vector3& point2, float radius,
                             const core::Vector3& direction, RaycastHitResult& hit, float maxDistance,
                             int layerMask) const = 0;
    /// Sweeps any convex shape. Code that does this in every step can reuse the shape and the callback.
    virtual bool ShapeCast(const core::Vector3& origin, const core::Vector3& direction, const btConvexShape& shape,
                           btCollisionWorld::ClosestConvexResultCallback& callback, RaycastHitResult& hit,
                           float maxDistance, int layerMask) const = 0;

    /// Counts all objects whose bounds overlap those of the box, and appends the transforms of colliders and triggers.
    /// Only finds objects if the mask contains their own layer and at least one layer that they collide with.
    virtual int OverlapBoxNonAlloc(const core::Vector3& center, const core::Vector3& halfExtents,
                                   const core::Quaternion& orientation, int layerMask,
                                   std::vector<std::shared_ptr<PhysTransform>>& overlapped) const = 0;

    virtual core::Vector3 Gravity() const = 0;
    virtual void SetGravity(const core::Vector3& gravity) = 0;

    /// Sweeps an upright box with these edge lengths. Its front faces the direction of movement.
    bool BoxCast(const core::Vector3& origin, const core::Vector3& size, const core::Vector3& direction,
                 RaycastHitResult& hit, float maxDistance, int layerMask) const {
        btCollisionWorld::ClosestConvexResultCallback callback(origin, origin);
        return ShapeCast(origin, direction, btBoxShape(size / 2), callback, hit, maxDistance, layerMask);
    }
    bool Raycast(const core::Ray& ray, RaycastHitResult& hit, float maxDistance = DefaultDistance,
                 int layerMask = AllLayers, bool queryTriggers = false) const {
        return Raycast(ray.Origin, ray.Direction, hit, maxDistance, layerMask, queryTriggers);
    }
    bool Raycast(const core::Ray& ray, float maxDistance) const {
        RaycastHitResult hit;
        return Raycast(ray, hit, maxDistance);
    }
    bool Linecast(const core::Vector3& start, const core::Vector3& end, RaycastHitResult& hit, int layerMask) const {
        const core::Vector3 line = end - start;
        const float length = line.length();
        return Raycast(start, length > 0 ? core::Vector3(line / length) : line, hit, length, layerMask);
    }
    bool Linecast(const core::Vector3& start, const core::Vector3& end, int layerMask) const {
        RaycastHitResult hit;
        return Linecast(start, end, hit, layerMask);
    }
};

} // namespace physics
