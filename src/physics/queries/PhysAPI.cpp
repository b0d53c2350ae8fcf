/*
 * Answers ray, shape and box queries from a Bullet world. A cast runs in two stages: Bullet's
 * broadphase offers the objects whose bounds lie on the path to a filter callback, which only
 * collects them, and then the collected objects are tested from the nearest on. Spheres, capsules
 * and other shapes pass through ShapeCast, while Raycast may chain several casts to get past
 * triggers. Fill turns Bullet's result into a RaycastHitResult. The box overlap skips the second
 * stage and compares bounds alone.
 */
#include "physics/queries/PhysAPI.h"

#include "core/logging/Logger.h"
#include "core/math/Angles.h"
#include "physics/PhysCollisionObject.h"
#include "physics/PhysTransform.h"
#include "physics/PhysWorld.h"

#include <BulletCollision/NarrowPhaseCollision/btRaycastCallback.h>
#include <algorithm>
#include <boost/container/small_vector.hpp>
#include <cmath>

namespace physics {

namespace {

constexpr int IgnoredLayer = 1 << 2;      // the layer that ray and shape casts ignore
constexpr float StepBehindTrigger = 0.1f; // distance from a trigger's surface to the start of the next cast

/// Queries only support masks of 16 bits (signed), although the filters of the objects themselves are wider.
int QueryMask(int layerMask) {
    // Clears layer 2 before the cast to 16 bits. AllLayers, -1, becomes -5 and stays -5, while a
    // mask with only layer 16, 0x10000, becomes 0 and finds nothing.
    return static_cast<int16_t>(layerMask & ~IgnoredLayer);
}

/// Candidates for a ray or shape cast. Bullet would test them all, in any order. Instead, its filter callback collects
/// them here, and they are tested nearest first until the rest are farther away than the closest hit.
class Candidates {
public:
    /// `low` and `high` are the bounds of the moving shape, relative to its position.
    Candidates(const btVector3& from, const btVector3& to, const btVector3& low = {0, 0, 0},
               const btVector3& high = {0, 0, 0})
        : _from(from), _delta(to - from), _low(low), _high(high) {}

    void Add(const btBroadphaseProxy& proxy) {
        _items.push_back({EntryFraction(proxy), static_cast<btCollisionObject*>(proxy.m_clientObject)});
    }

    // Takes closestHit by reference, because each test may lower it. The bounds are reached no
    // later than the object itself, so once a fraction exceeds the closest hit, neither this
    // candidate nor the later ones can be closer.
    template <class Test>
    void TestFromNearest(const btScalar& closestHit, const Test& test) {
        std::ranges::sort(_items, {}, &Candidate::fraction);
        for (const Candidate& candidate : _items) {
            if (candidate.fraction > closestHit) {
                return;
            }
            test(*candidate.object);
        }
    }

private:
    struct Candidate {
        float fraction; // fraction of the path at which the object's bounds are reached
        btCollisionObject* object;
    };

    // Example: on a path from x = 0 to x = 10, an object with bounds from 4 to 6 is reached at 0.4
    // by a ray, and at (4 - 1) / 10 = 0.3 by a sphere of radius 1. If the start lies within the
    // bounds, the result is 0.
    float EntryFraction(const btBroadphaseProxy& proxy) const {
        const btVector3 toMin = (proxy.m_aabbMin - _high - _from) / _delta;
        const btVector3 toMax = (proxy.m_aabbMax - _low - _from) / _delta;
        float fraction = 0;
        for (int axis = 0; axis < 3; ++axis) {
            // The last axis to be entered decides. An axis without movement divides by zero, which
            // gives minus infinity for a start between the bounds and so leaves the fraction
            // unchanged.
            fraction = std::max(fraction, std::min(toMin[axis], toMax[axis]));
        }
        return fraction;
    }

    const btVector3 _from, _delta, _low, _high;
    boost::container::small_vector<Candidate, 64> _items; // usually needs no heap memory
};

// Finds the closest object on a ray, leaving out the ignored ones. Meant for a single Cast, since
// the candidates and the closest hit are not reset.
class ClosestRay final : public btCollisionWorld::ClosestRayResultCallback {
public:
    ClosestRay(const btVector3& from, const btVector3& to, int mask, std::span<const btCollisionObject* const> ignored)
        : ClosestRayResultCallback(from, to), _ignored(ignored), _candidates(from, to) {
        m_collisionFilterGroup = btBroadphaseProxy::AllFilter;
        m_collisionFilterMask = mask;
        // Selects Bullet's GJK ray test for convex shapes in place of the default subsimplex test.
        m_flags |= btTriangleRaycastCallback::kF_UseGjkConvexCastRaytest;
    }

    void Cast(const btCollisionWorld& world) {
        world.rayTest(m_rayFromWorld, m_rayToWorld, *this);
        const btTransform from(btMatrix3x3::getIdentity(), m_rayFromWorld);
        const btTransform to(btMatrix3x3::getIdentity(), m_rayToWorld);
        _candidates.TestFromNearest(m_closestHitFraction, [&](btCollisionObject& object) {
            btCollisionWorld::rayTestSingle(from, to, &object, object.getCollisionShape(), object.getWorldTransform(),
                                            *this);
        });
    }

private:
    bool needsCollision(btBroadphaseProxy* proxy) const override {
        if (ClosestRayResultCallback::needsCollision(proxy) &&
            std::ranges::find(_ignored, proxy->m_clientObject) == _ignored.end()) {
            _candidates.Add(*proxy);
        }
        // Returning false keeps Bullet from testing the object now, in broadphase order; Cast does
        // it later.
        return false;
    }

    std::span<const btCollisionObject* const> _ignored;
    mutable Candidates _candidates;
};

/// Casts a shape, and passes the hits to a callback that keeps the closest one.
class Sweep final : btCollisionWorld::ConvexResultCallback {
public:
    Sweep(const btConvexShape& shape, const btTransform& from, const btTransform& to,
          btCollisionWorld::ClosestConvexResultCallback& closest)
        : _shape(shape), _from(from), _to(to), _closest(closest), _candidates(CandidatesOf(shape, from, to)) {}

    void Cast(const btCollisionWorld& world) {
        world.convexSweepTest(&_shape, _from, _to, *this);
        _candidates.TestFromNearest(_closest.m_closestHitFraction, [&](btCollisionObject& object) {
            btCollisionWorld::objectQuerySingle(&_shape, _from, _to, &object, object.getCollisionShape(),
                                                object.getWorldTransform(), _closest, 0);
        });
    }

private:
    static Candidates CandidatesOf(const btConvexShape& shape, const btTransform& from, const btTransform& to) {
        btVector3 low, high;
        // The transform has the rotation but no offset, which makes the bounds relative to the
        // shape's position. They hold for the whole path, as ShapeCast gives both ends the same
        // rotation.
        shape.getAabb(btTransform(from.getBasis()), low, high);
        return {from.getOrigin(), to.getOrigin(), low, high};
    }

    bool needsCollision(btBroadphaseProxy* proxy) const override {
        if (_closest.needsCollision(proxy)) {
            _candidates.Add(*proxy);
        }
        return false;
    }
    btScalar addSingleResult(btCollisionWorld::LocalConvexResult&, bool) override { return m_closestHitFraction; }

    // References are enough because ShapeCast creates and runs the sweep in one expression. A
    // stored Sweep would outlive its transforms.
    const btConvexShape& _shape;
    const btTransform& _from;
    const btTransform& _to;
    btCollisionWorld::ClosestConvexResultCallback& _closest;
    mutable Candidates _candidates;
};

/// Fills `hit` from Bullet's result, or clears it if nothing was hit.
template <class Callback>
void Fill(RaycastHitResult& hit, const Callback& found, const btCollisionObject* object, const btVector3& start) {
    if (!object) {
        hit = {};
        return;
    }
    const APhysCollisionObject* own = APhysCollisionObject::Of(object);
    hit.collider = own ? own->Transform() : nullptr;
    hit.point = found.m_hitPointWorld;
    hit.normal = found.m_hitNormalWorld;
    // Measured to the contact point, not along the path: a sphere of radius 1 that meets a wall 5
    // units ahead gives 5, though its center moved only 4.
    hit.distance = (found.m_hitPointWorld - start).length();
}

bool IsTrigger(const btCollisionObject* object) {
    return object && object->getInternalType() == btCollisionObject::CO_GHOST_OBJECT;
}

} // namespace

bool PhysAPI::Raycast(const core::Vector3& origin, const core::Vector3& direction, RaycastHitResult& hit,
                      float maxDistance, int layerMask, bool queryTriggers,
                      std::span<const btCollisionObject* const> ignored) const {
    const btVector3 end = origin + direction * maxDistance;
    const float length = (end - origin).length();
    // Written as a negation so that NaN is rejected too. The length is that of direction times
    // maxDistance, so direction (0, 0, 2) with maxDistance 5 reaches 10 units.
    if (_world.IsDisposed() || !(length > 0) || !std::isfinite(length)) {
        hit = {};
        return false;
    }
    if (const int mask = layerMask & ~IgnoredLayer; mask != QueryMask(layerMask)) {
        core::Logger::LogError("Layer mask {0} cannot be converted to bullet short mask !", mask);
    }

    const btVector3 forward = (end - origin) / length;
    btVector3 start = origin;
    btVector3 ahead = forward;
    // After each trigger that is skipped, the next cast starts a little farther on. With huge coordinates, rounding can
    // cancel this step, so the number of casts is limited as well.
    for (double castsLeft = length / StepBehindTrigger + 1;; --castsLeft) {
        ClosestRay ray(start, end, QueryMask(layerMask), ignored);
        ray.Cast(_world.NativeWorld());
        Fill(hit, ray, ray.m_collisionObject, start);
        // A miss ends the loop as well, because IsTrigger is false for null.
        if (queryTriggers || !IsTrigger(ray.m_collisionObject)) {
            return hit.collider != nullptr;
        }
        start = ray.m_hitPointWorld + ahead * StepBehindTrigger;
        const btVector3 rest = end - start;
        // The step may pass the end: with a trigger at 9.95 on a path of 10, the next start is
        // 10.05 and rest points backward. Only the collider is cleared then, so a miss must be
        // told by it or by the return value.
        if (castsLeft < 1 || rest.fuzzyZero() || rest.dot(forward) <= 0) {
            hit.collider = nullptr;
            return false;
        }
        ahead = rest.normalized();
    }
}

bool PhysAPI::SphereCast(const core::Vector3& origin, float radius, const core::Vector3& direction,
                         RaycastHitResult& hit, float maxDistance, int layerMask) const {
    const btSphereShape sphere(radius);
    btCollisionWorld::ClosestConvexResultCallback callback(origin, origin);
    return ShapeCast(origin, direction, sphere, callback, hit, maxDistance, layerMask);
}

bool PhysAPI::CapsuleCast(const core::Vector3& point1, const core::Vector3& point2, float radius,
                          const core::Vector3& direction, RaycastHitResult& hit, float maxDistance,
                          int layerMask) const {
    const btCapsuleShape capsule(radius, (point2 - point1).length());
    const core::Vector3 center = point1 + (point2 - point1) / 2;
    btCollisionWorld::ClosestConvexResultCallback callback(center, center);
    return ShapeCast(center, direction, capsule, callback, hit, maxDistance, layerMask);
}

bool PhysAPI::ShapeCast(const core::Vector3& origin, const core::Vector3& direction, const btConvexShape& shape,
                        btCollisionWorld::ClosestConvexResultCallback& callback, RaycastHitResult& hit,
                        float maxDistance, int layerMask) const {
    if (_world.IsDisposed()) {
        hit = {};
        return false;
    }
    const btVector3 end = origin + direction * maxDistance;
    // Resetting the callback lets the caller reuse it; a leftover fraction would hide hits farther
    // away.
    callback.m_hitCollisionObject = nullptr;
    callback.m_closestHitFraction = 1;
    callback.m_convexFromWorld = origin;
    callback.m_convexToWorld = end;
    callback.m_collisionFilterGroup = btBroadphaseProxy::AllFilter;
    callback.m_collisionFilterMask = QueryMask(layerMask);

    // Keep the shape upright, and turn its +z axis in the direction of the cast.
    const float halfTurn = core::trig::Atan2(direction.x(), direction.z()) * 0.5f;
    const btQuaternion facing(0, core::trig::Sin(halfTurn), 0, core::trig::Cos(halfTurn));
    Sweep(shape, btTransform(facing, origin), btTransform(facing, end), callback).Cast(_world.NativeWorld());
    Fill(hit, callback, callback.m_hitCollisionObject, origin);
    return callback.hasHit();
}

int PhysAPI::OverlapBoxNonAlloc(const core::Vector3& center, const core::Vector3& halfExtents,
                                const core::Quaternion& orientation, int layerMask,
                                std::vector<std::shared_ptr<PhysTransform>>& overlapped) const {
    if (_world.IsDisposed()) {
        return 0;
    }
    struct Overlap final : btBroadphaseAabbCallback {
        bool process(const btBroadphaseProxy* proxy) override {
            if ((proxy->m_collisionFilterGroup & mask) && (proxy->m_collisionFilterMask & mask)) {
                ++count;
                const auto* own =
                    APhysCollisionObject::Of(static_cast<const btCollisionObject*>(proxy->m_clientObject));
                // Rigidbodies are counted but not appended, so the returned count can exceed the
                // number of new entries.
                if (own && own->Kind != PhysObjectKind::Rigidbody) {
                    if (auto transform = own->Transform()) {
                        overlapped->push_back(std::move(transform));
                    }
                }
            }
            return true;
        }

        int mask = 0;
        int count = 0;
        std::vector<std::shared_ptr<PhysTransform>>* overlapped = nullptr;
    } overlap;
    overlap.mask = layerMask;
    overlap.overlapped = &overlapped;

    btVector3 low;
    btVector3 high;
    // The turned box is replaced by its axis-aligned bounds: half extents of 1, turned by 45
    // degrees about y, grow to about 1.41 in x and z.
    btBoxShape(halfExtents).getAabb(btTransform(orientation, center), low, high);
    _world.NativeWorld().getBroadphase()->aabbTest(low, high, overlap);
    return overlap.count;
}

core::Vector3 PhysAPI::Gravity() const {
    return _world.NativeWorld().getGravity();
}

void PhysAPI::SetGravity(const core::Vector3& gravity) {
    _world.NativeWorld().setGravity(gravity);
}

} // namespace physics
