#pragma once

#include "platform/drawing/DrawList.h"
#include "platform/effects/EffectLibrary.h"

namespace platform {

/// Joins points by a band whose broad side faces whoever sees it.
class Line final : public Component {
public:
    explicit Line(const Ribbon& ribbon) : ribbon(ribbon) { points.reserve(32); }

    void OnDraw(DrawList& list) override;

    Ribbon ribbon;
    std::vector<core::Vector3> points; // in the world, from the tail to the head
};

/// Draws where its object has been of late.
class Trail final : public Component {
public:
    explicit Trail(const Ribbon& ribbon);

    void OnEnabled() override { Clear(); }
    void OnLateUpdate(float deltaSeconds) override;
    void OnDraw(DrawList& list) override;

    /// Begins anew at the object's place, as after it was put elsewhere.
    void Clear() { _count = 0; }

    Ribbon ribbon; // its Seconds can change at any time

private:
    struct Point {
        core::Vector3 place;
        float age;
    };
    static constexpr size_t Most = 48;

    std::array<Point, Most> _points; // the newest first
    size_t _count = 0;
};

} // namespace platform
