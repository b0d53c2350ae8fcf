#pragma once

#include "platform/ui/Rectangle.h"

namespace platform {

/// Sets the active rectangles below its own in a row or a column, and in as many lines as they need if it wraps. Across
/// they fill the line, unless they keep their size. Texts in a row get the room that the others leave.
class Stack final : public Arrangement {
public:
    explicit Stack(Direction direction, float gap = 0, float margin = 0)
        : gap(gap), margin(margin), _direction(direction) {}

    float gap;
    float margin; // inside of the rectangle's edges
    bool wraps = false;
    bool fillsAcross = true;
    float alignment = 0; // of what is left: along, from the start, 0, to the end, 1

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

    /// Fills the two lists below. Lengths run along the direction, breadths across.
    void Collect(Vector2 room) const;
    float Along(Vector2 size) const { return _direction == Direction::Right ? size.x : size.y; }
    float Across(Vector2 size) const { return _direction == Direction::Right ? size.y : size.x; }

    Direction _direction;
    mutable std::vector<Item> _items;
    mutable std::vector<Line> _lines;
};

} // namespace platform
