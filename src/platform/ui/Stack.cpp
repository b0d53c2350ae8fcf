/*
 * Lays out child rectangles in a row or column, optionally wrapped into several lines. Collecting
 * measures the children and splits them into lines, in lists that measuring and arranging share,
 * so each of the two refills them for its own room first. Arranging then stores a slot in each
 * collected child.
 */
#include "platform/ui/Stack.h"

namespace platform {

void Stack::Collect(Vector2 room) const {
    _items.clear();
    _lines.clear();
    for (const auto& child : Object().Children()) {
        if (Rectangle* rectangle = child->IsSelfActive() ? child->Find<Rectangle>() : nullptr) {
            _items.push_back({rectangle, {}});
        }
    }
    const bool isLine = _direction == Direction::Right && !wraps;
    float left = room.x; // room left for those rectangles in the row that fit their content
    // Fixed widths and gaps come off first: with room 300, gap 10, one fixed width of 100 and one
    // child that fits its content, 190 is left for the latter.
    for (const Item& item : _items) {
        left -= isLine ? (&item == &_items.front() ? 0 : gap) +
                             (item.rectangle->fitsContentWidth ? 0 : item.rectangle->placement.size.x)
                       : 0;
    }
    for (size_t i = 0; i < _items.size(); ++i) {
        const Rectangle* rectangle = _items[i].rectangle;
        const bool fillsWidth = _direction == Direction::Down && fillsAcross;
        const Vector2 size = rectangle->Measure(
            fillsWidth || rectangle->fitsContentWidth ? std::max(left, 0.0f) : rectangle->placement.size.x);
        left -= isLine && rectangle->fitsContentWidth ? size.x : 0;
        const float length = Along(size);
        // With room 100, gap 10 and three lengths of 40, the third would need 140 and starts a new
        // line. The 0.01 absorbs rounding errors.
        if (_lines.empty() || (wraps && _lines.back().length + gap + length > Along(room) + 0.01f)) {
            // Starting at -gap cancels the gap that is added with the first item.
            _lines.push_back({0, -gap, 0, 0});
        }
        Line& line = _lines.back();
        line.length += gap + length;
        line.breadth = std::max(line.breadth, Across(size));
        line.growth += rectangle->growth;
        _items[i].size = size;
        line.end = i + 1;
    }
}

Vector2 Stack::Measure(float width) const {
    // The huge height keeps a wrapping column from breaking here.
    Collect({width - 2 * margin, 1e9f});
    float length = 0;
    float breadth = -gap;
    for (const Line& line : _lines) {
        length = std::max(length, line.length);
        breadth += gap + line.breadth;
    }
    breadth = std::max(breadth, 0.0f);
    const Vector2 size = _direction == Direction::Right ? Vector2{length, breadth} : Vector2{breadth, length};
    return size + Vector2{2 * margin, 2 * margin};
}

void Stack::Arrange(const Box& outer) {
    const Box box = outer.Expanded(-margin);
    const Vector2 size = box.Size();
    Collect(size);
    float across = 0;
    size_t i = 0;
    for (const Line& line : _lines) {
        // An overfull line has no spare room; its items keep their lengths and stick out.
        const float room = std::max(0.0f, Along(size) - line.length);
        const float breadth = _lines.size() == 1 ? Across(size) : line.breadth;
        float along = line.growth > 0 ? 0 : room * alignment;
        for (; i < line.end; ++i) {
            const Item& item = _items[i];
            // Room 60 with growths 1 and 2 adds 20 and 40.
            const float length = Along(item.size) + (line.growth > 0 ? room * item.rectangle->growth / line.growth : 0);
            const float own = fillsAcross ? breadth : std::min(breadth, Across(item.size));
            const float start = across + (breadth - own) / 2;
            const Vector2 corner = _direction == Direction::Right ? Vector2{along, start} : Vector2{start, along};
            const Vector2 extent = _direction == Direction::Right ? Vector2{length, own} : Vector2{own, length};
            const float left = box.min.x + corner.x;
            // y goes up, so offsets are subtracted from the upper edge.
            const float top = box.max.y - corner.y;
            item.rectangle->SetSlot({{left, top - extent.y}, {left + extent.x, top}});
            along += length + gap;
        }
        across += breadth + gap;
    }
}

} // namespace platform
