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
    float distance = 0; // from where the cast began; after skipped triggers from behind the last of them
    core::Vector3 point;
    core::Vector3 normal;
    std::shared_ptr<PhysTransform> collider; // null when nothing was hit
};

/// What the match asks of the physics world. Nothing here ever hits layer 2, but for the box overlap.
class IPhysAPI {
public:
    virtual ~IPhysAPI() = default;

    static constexpr float DefaultDistance = 100;
    static constexpr int AllLayers = -1;

    /// Looks through triggers unless told to stop at them, and through the ignored objects.
    virtual bool Raycast(const core::Vector3& origin, const core::Vector3& direction, RaycastHitResult& hit,
                         float maxDistance = DefaultDistance, int layerMask = AllLayers, bool queryTriggers = false,
                         std::span<const btCollisionObject* const> ignored = {}) const = 0;

    // Swept shapes stop at triggers too.
    virtual bool SphereCast(const core::Vector3& origin, float radius, const core::Vector3& direction,
                            RaycastHitResult& hit, float maxDistance, int layerMask) const = 0;
    /// The capsule stays upright, as high as the two points are apart.
    virtual bool CapsuleCast(const core::Vector3& point1, const core::Vector3& point2, float radius,
                             const core::Vector3& direction, RaycastHitResult& hit, float maxDistance,
                             int layerMask) const = 0;
    /// Sweeps a shape for those who do so in each step: shape and callback are the caller's and can be used again.
    virtual bool ShapeCast(const core::Vector3& origin, const core::Vector3& direction, const btConvexShape& shape,
                           btCollisionWorld::ClosestConvexResultCallback& callback, RaycastHitResult& hit,
                           float maxDistance, int layerMask) const = 0;

    /// Counts all objects whose bounds overlap the box's and appends the transforms of colliders and triggers.
    /// The mask must also share a layer with those that an object collides with, or the object is passed over.
    virtual int OverlapBoxNonAlloc(const core::Vector3& center, const core::Vector3& halfExtents,
                                   const core::Quaternion& orientation, int layerMask,
                                   std::vector<std::shared_ptr<PhysTransform>>& overlapped) const = 0;

    virtual core::Vector3 Gravity() const = 0;
    virtual void SetGravity(const core::Vector3& gravity) = 0;

    /// A box of that full size, upright, with its front along the way.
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
