#pragma once

#include "platform/drawing/DrawList.h"
#include "platform/effects/EffectLibrary.h"

namespace platform {

/// Connects points with a strip whose broad side faces the camera.
class Line final : public Component {
public:
    explicit Line(const Ribbon& ribbon) : ribbon(ribbon) { points.reserve(32); }

    void OnDraw(DrawList& list) override;

    Ribbon ribbon;
    std::vector<core::Vector3> points; // in world space, from the tail to the head
};

/// Draws a trail behind its object.
class Trail final : public Component {
public:
    explicit Trail(const Ribbon& ribbon);

    void OnEnabled() override { Clear(); }
    void OnLateUpdate(float deltaSeconds) override;
    void OnDraw(DrawList& list) override;

    /// Restarts the trail at the object's position, e.g. after a teleport.
    void Clear() { _count = 0; }

    Ribbon ribbon; // its Seconds, the lifetime of the points, can change at any time

private:
    struct Point {
        core::Vector3 position;
        float age;
    };
    static constexpr size_t MaxPoints = 48;

    std::array<Point, MaxPoints> _points; // the newest first
    size_t _count = 0;
};

} // namespace platform
