#pragma once

#include "platform/drawing/DrawList.h"
#include "platform/effects/EffectBook.h"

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

/// Lines that are seen for a moment only, as of shots. There is room for so many, then the oldest go.
class Flashes final : public Component {
public:
    explicit Flashes(size_t most = 64) : _flashes(most) {}

    /// The ribbon must live as long as this; its Seconds are the line's.
    void Add(const Ribbon& ribbon, const core::Vector3& from, const core::Vector3& to);

    void OnAnimate(float deltaSeconds) override;
    void OnDraw(DrawList& list) override;

private:
    struct Flash {
        const Ribbon* ribbon = nullptr;
        core::Vector3 from;
        core::Vector3 to;
        float age = 0;
    };

    std::vector<Flash> _flashes;
    size_t _next = 0;
};

} // namespace platform
