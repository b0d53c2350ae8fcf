/*
 * Passes each query on to another IPhysAPI and times it. The overridden queries wrap the forwarded
 * call in a lambda and hand it to Sampled, which takes the time and gives it to AddSample under a
 * fixed name. The interface's helpers, such as BoxCast and Linecast, end in these overrides and
 * are counted there. Totals grow in _samples and move to _lastSecond when a query ends at least a
 * second after the window began.
 */
#pragma once

#include "core/container/Implements.h"
#include "physics/queries/IPhysAPI.h"

#include <chrono>
#include <type_traits>

namespace physics {

/// Measures how many queries the physics world receives, and how long they take.
class PhysApiProfilingDecorator final : public core::Implements<IPhysAPI> {
public:
    // Totals for one kind of query. The name is kept as a pointer and must stay valid, as string
    // literals do.
    struct Sample {
        const char* name;
        int count = 0;
        float milliseconds = 0;
    };

    // The decorated object is not owned and must outlive this one.
    explicit PhysApiProfilingDecorator(IPhysAPI& decorated) : _decorated(decorated) {}

    /// Returns the queries made in the last full second.
    const std::vector<Sample>& LastSecond() const { return _lastSecond; }

    using IPhysAPI::Raycast;
    bool Raycast(const core::Vector3& origin, const core::Vector3& direction, RaycastHitResult& hit, float maxDistance,
                 int layerMask, bool queryTriggers, std::span<const btCollisionObject* const> ignored) const override {
        return Sampled("Raycast", [&] {
            return _decorated.Raycast(origin, direction, hit, maxDistance, layerMask, queryTriggers, ignored);
        });
    }
    bool SphereCast(const core::Vector3& origin, float radius, const core::Vector3& direction, RaycastHitResult& hit,
                    float maxDistance, int layerMask) const override {
        // A ShapeCast that the decorated object makes on itself for this is not counted
        // separately.
        return Sampled("SphereCast",
                       [&] { return _decorated.SphereCast(origin, radius, direction, hit, maxDistance, layerMask); });
    }
    bool CapsuleCast(const core::Vector3& point1, const core::Vector3& point2, float radius,
                     const core::Vector3& direction, RaycastHitResult& hit, float maxDistance,
                     int layerMask) const override {
        return Sampled("CapsuleCast", [&] {
            return _decorated.CapsuleCast(point1, point2, radius, direction, hit, maxDistance, layerMask);
        });
    }
    bool ShapeCast(const core::Vector3& origin, const core::Vector3& direction, const btConvexShape& shape,
                   btCollisionWorld::ClosestConvexResultCallback& callback, RaycastHitResult& hit, float maxDistance,
                   int layerMask) const override {
        return Sampled("ShapeCast", [&] {
            return _decorated.ShapeCast(origin, direction, shape, callback, hit, maxDistance, layerMask);
        });
    }
    int OverlapBoxNonAlloc(const core::Vector3& center, const core::Vector3& halfExtents,
                           const core::Quaternion& orientation, int layerMask,
                           std::vector<std::shared_ptr<PhysTransform>>& overlapped) const override {
        return Sampled("OverlapBox", [&] {
            return _decorated.OverlapBoxNonAlloc(center, halfExtents, orientation, layerMask, overlapped);
        });
    }
    // Gravity calls are passed on without a sample.
    core::Vector3 Gravity() const override { return _decorated.Gravity(); }
    void SetGravity(const core::Vector3& gravity) override { _decorated.SetGravity(gravity); }

private:
    using Clock = std::chrono::steady_clock;

    // Returns the query's answer unchanged. If ask throws, no sample is added.
    template <class F>
    std::invoke_result_t<F> Sampled(const char* name, F ask) const {
        const Clock::time_point start = Clock::now();
        const auto answer = ask();
        AddSample(name, start);
        return answer;
    }
    void AddSample(const char* name, Clock::time_point start) const;

    IPhysAPI& _decorated;
    // Mutable because the queries are const. There is no lock, so queries must not run on several
    // threads at once.
    mutable std::vector<Sample> _samples; // of the current second
    mutable std::vector<Sample> _lastSecond;
    mutable Clock::time_point _second = Clock::now();
};

} // namespace physics
