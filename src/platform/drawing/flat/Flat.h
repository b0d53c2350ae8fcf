#pragma once

// Geometry for everything that is drawn flat on the screen. x goes right and y goes up, as in the world.

#include "core/math/Vectors.h"

#include <algorithm>

namespace platform {

using core::Vector2;

struct Box {
    Vector2 min;
    Vector2 max;

    Vector2 Size() const { return max - min; }
    Vector2 Middle() const { return (min + max) * 0.5f; }
    bool IsEmpty() const { return min.x >= max.x || min.y >= max.y; }
    bool Contains(Vector2 p) const { return p.x >= min.x && p.x < max.x && p.y >= min.y && p.y < max.y; }
    bool Contains(const Box& other) const {
        return other.min.x >= min.x && other.max.x <= max.x && other.min.y >= min.y && other.max.y <= max.y;
    }
    Box Intersection(const Box& other) const {
        return {{std::max(min.x, other.min.x), std::max(min.y, other.min.y)},
                {std::min(max.x, other.max.x), std::min(max.y, other.max.y)}};
    }
    Box Expanded(float by) const { return {min - Vector2{by, by}, max + Vector2{by, by}}; }
    bool operator==(const Box&) const = default;
};

/// A transformation that moves, rotates and scales.
struct Affine {
    Vector2 right{1, 0};
    Vector2 up{0, 1};
    Vector2 origin;

    Vector2 operator()(Vector2 p) const { return right * p.x + up * p.y + origin; }
    /// Combines two transformations. The inner one is applied first.
    Affine operator*(const Affine& inner) const {
        return {right * inner.right.x + up * inner.right.y, right * inner.up.x + up * inner.up.y,
                (*this)(inner.origin)};
    }
    /// Applies the inverse transformation. Returns zero if there is no inverse.
    Vector2 ApplyInverse(Vector2 p) const {
        const float area = right.x * up.y - right.y * up.x;
        const Vector2 q = p - origin;
        return area == 0 ? Vector2{}
                         : Vector2{(q.x * up.y - q.y * up.x) / area, (q.y * right.x - q.x * right.y) / area};
    }
    bool IsUpright() const { return right.y == 0 && up.x == 0 && right.x > 0 && up.y > 0; }
    bool operator==(const Affine&) const = default;
};

} // namespace platform
