#pragma once

#include "platform/ui/Rectangle.h"

namespace platform {

/// Arranges the active children of its rectangle in a row or column. If it wraps, it uses as many lines as it needs.
/// The rectangles are stretched across their line, unless fillsAcross is false. Text in a row gets the remaining width.
class Stack final : public Arrangement {
public:
    explicit Stack(Direction direction, float gap = 0, float margin = 0)
        : gap(gap), margin(margin), _direction(direction) {}

    float gap;
    float margin; // inside the rectangle's edges
    bool wraps = false;
    bool fillsAcross = true;
    float alignment = 0; // along the direction, if there is room to spare: 0 is the start, 1 the end

    void Arrange(const Box& box) override;
    Vector2 Measure(float width) const override;

private:
    struct Item {
        Rectangle* rectangle;
        Vector2 size;
    };
    struct Line {
        size_t end;
        float length;
        float breadth;
        float growth;
    };

    /// Fills _items and _lines. Lengths are along the direction, breadths across it.
    void Collect(Vector2 room) const;
    float Along(Vector2 size) const { return _direction == Direction::Right ? size.x : size.y; }
    float Across(Vector2 size) const { return _direction == Direction::Right ? size.y : size.x; }

    Direction _direction;
    mutable std::vector<Item> _items;
    mutable std::vector<Line> _lines;
};

} // namespace platform
