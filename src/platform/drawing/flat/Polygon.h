#pragma once

#include "platform/drawing/flat/Flat.h"

namespace platform {

/// A convex polygon with room for the corners of a quad and those that clipping it to a box adds. A corner must have a
/// `position`, and `Interpolate(a, b, share)` must interpolate between two corners.
template <class Corner>
struct Polygon {
    Corner corners[12];
    int count = 0;

    /// Removes everything that is farther along a direction than the limit.
    void Clip(Vector2 along, float limit) {
        Polygon rest;
        for (int i = 0; i < count; ++i) {
            const Corner& a = corners[i];
            const Corner& b = corners[(i + 1) % count];
            const float beyondA = a.position.Dot(along) - limit;
            const float beyondB = b.position.Dot(along) - limit;
            if (beyondA <= 0) {
                rest.corners[rest.count++] = a;
            }
            if ((beyondA < 0 && beyondB > 0) || (beyondA > 0 && beyondB < 0)) {
                rest.corners[rest.count++] = Interpolate(a, b, beyondA / (beyondA - beyondB));
            }
        }
        *this = rest;
    }
    void ClipTo(const Box& box) {
        Clip({1, 0}, box.max.x);
        Clip({-1, 0}, -box.min.x);
        Clip({0, 1}, box.max.y);
        Clip({0, -1}, -box.min.y);
    }
};

} // namespace platform
