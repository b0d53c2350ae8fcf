#pragma once

#include "platform/drawing/flat/Flat.h"

namespace platform {

enum class Direction { Right, Down };

/// The position of a rectangle within its parent. x goes right, y goes up. Lengths are in units of the canvas.
struct Placement {
    // Fractions of the parent's size. If the anchors differ, the rectangle grows with its parent.
    Vector2 anchorMin{0.5f, 0.5f};
    Vector2 anchorMax{0.5f, 0.5f};
    Vector2 pivot{0.5f, 0.5f}; // the point that is positioned, and the centre of rotation and scaling
    // Offset of the pivot from the anchor; if the anchors differ, from the corresponding point between them.
    Vector2 position;
    Vector2 size{100, 100}; // in addition to the distance between the anchors

    /// Attaches the rectangle to a point of the parent, given as fractions from the lower left corner. The pivot is the
    /// corresponding point of the rectangle.
    static Placement At(Vector2 anchor, Vector2 size, Vector2 offset = {}) {
        return {anchor, anchor, anchor, offset, size};
    }
    static Placement Middle(Vector2 size, Vector2 offset = {}) { return At({0.5f, 0.5f}, size, offset); }
    /// Fills the parent except for a margin.
    static Placement Fill(float margin = 0) { return Inside(margin, margin, margin, margin); }
    static Placement Inside(float left, float top, float right, float bottom) {
        return {{0, 0}, {1, 1}, {0.5f, 0.5f}, {(left - right) / 2, (bottom - top) / 2}, {-left - right, -top - bottom}};
    }
    /// Fills the part of the parent from `min` to `max`, given as fractions of its size, minus a margin.
    static Placement Part(Vector2 min, Vector2 max, float margin = 0) {
        return {min, max, {0.5f, 0.5f}, {}, {-2 * margin, -2 * margin}};
    }
    /// A strip at the parent's upper edge, or `below` units below it. It is as wide as the parent, except for the
    /// margins.
    static Placement Top(float height, float margin = 0, float below = 0) {
        return {{0, 1}, {1, 1}, {0.5f, 1}, {0, -below}, {-2 * margin, height}};
    }
    static Placement Bottom(float height, float margin = 0, float above = 0) {
        return {{0, 0}, {1, 0}, {0.5f, 0}, {0, above}, {-2 * margin, height}};
    }
    /// A strip at the parent's left edge, or `inside` units away from it. It is as tall as the parent, except for the
    /// margins.
    static Placement Left(float width, float margin = 0, float inside = 0) {
        return {{0, 0}, {0, 1}, {0, 0.5f}, {inside, 0}, {width, -2 * margin}};
    }
    static Placement Right(float width, float margin = 0, float inside = 0) {
        return {{1, 0}, {1, 1}, {1, 0.5f}, {-inside, 0}, {width, -2 * margin}};
    }

    bool operator==(const Placement&) const = default;
};

} // namespace platform
