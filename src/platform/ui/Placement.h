#pragma once

#include "platform/drawing/flat/Flat.h"

namespace platform {

enum class Direction { Right, Down };

/// Where a rectangle lies in its parent's. x goes right, y goes up; lengths are units of the canvas.
struct Placement {
    // Shares of the parent's size. Where they lie apart, the rectangle grows with its parent.
    Vector2 anchorMin{0.5f, 0.5f};
    Vector2 anchorMax{0.5f, 0.5f};
    Vector2 pivot{0.5f, 0.5f}; // the point of the rectangle that is placed, and that it turns and scales around
    Vector2 position;          // of the pivot, from its like between the anchors
    Vector2 size{100, 100};    // more than what lies between the anchors

    /// Keeps to a point of the parent, given in shares from the lower left, with its own like point.
    static Placement At(Vector2 anchor, Vector2 size, Vector2 offset = {}) {
        return {anchor, anchor, anchor, offset, size};
    }
    static Placement Middle(Vector2 size, Vector2 offset = {}) { return At({0.5f, 0.5f}, size, offset); }
    /// All of the parent but a margin.
    static Placement Fill(float margin = 0) { return Inside(margin, margin, margin, margin); }
    static Placement Inside(float left, float top, float right, float bottom) {
        return {{0, 0}, {1, 1}, {0.5f, 0.5f}, {(left - right) / 2, (bottom - top) / 2}, {-left - right, -top - bottom}};
    }
    /// A share of the parent's box, whole without a margin.
    static Placement Part(Vector2 min, Vector2 max, float margin = 0) {
        return {min, max, {0.5f, 0.5f}, {}, {-2 * margin, -2 * margin}};
    }
    /// A strip as wide as the parent but for the margins.
    static Placement Top(float height, float margin = 0, float below = 0) {
        return {{0, 1}, {1, 1}, {0.5f, 1}, {0, -below}, {-2 * margin, height}};
    }
    static Placement Bottom(float height, float margin = 0, float above = 0) {
        return {{0, 0}, {1, 0}, {0.5f, 0}, {0, above}, {-2 * margin, height}};
    }
    /// A strip as high as the parent but for the margins.
    static Placement Left(float width, float margin = 0, float inside = 0) {
        return {{0, 0}, {0, 1}, {0, 0.5f}, {inside, 0}, {width, -2 * margin}};
    }
    static Placement Right(float width, float margin = 0, float inside = 0) {
        return {{1, 0}, {1, 1}, {1, 0.5f}, {-inside, 0}, {width, -2 * margin}};
    }

    bool operator==(const Placement&) const = default;
};

} // namespace platform
