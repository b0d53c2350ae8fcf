/*
 * Moves a content rectangle behind a view in response to fingers, wheel, arrow keys and direct
 * calls. The input handlers just record offset, speed and goal; OnUpdate then follows the fingers,
 * approaches the goal or lets the content glide, in that order of priority, and calls ShowOffset.
 * ShowOffset places the content and the bar and reports the new offset. SetOffset skips the
 * animation: it drops speed and goal and shows the result at once.
 */
#include "platform/ui/widgets/ScrollView.h"

#include "platform/ui/Interface.h"

namespace platform {

namespace {

constexpr float GlideDecay = 5;        // exponential decay of the speed, per second
constexpr float NotchDistance = 100;   // UI units per notch of the wheel, or per press of an arrow key
constexpr float NotchDecay = 16;       // exponential decay of the distance to `_goal`, per second
constexpr float ReturnDecay = 14;      // per second; how quickly content returns from beyond an end
constexpr float BeyondEndShare = 0.4f; // fraction of a finger's movement that the content follows beyond an end

} // namespace

float ScrollView::Range() const {
    if (!content) {
        return 0;
    }
    const Vector2 beyond = content->Size() - Object().Get<Rectangle>().Size();
    // Content of 900 units in a view of 600 gives 300. Content that is smaller than the view gives
    // 0, not a negative range.
    return std::max(0.0f, _direction == Direction::Right ? beyond.x : beyond.y);
}

void ScrollView::SetOffset(float offset) {
    _speed = 0;
    _goal.reset();
    _offset = offset;
    ShowOffset();
}

void ScrollView::Reveal(const Rectangle& below) {
    const Canvas* canvas = IsRunning() ? Object().FindInParents<Canvas>() : nullptr;
    if (!canvas) {
        return;
    }
    // Brings the boxes up to date before they are compared, as the rectangle may be new.
    canvas->Owner().LayOut();
    const Rectangle& view = Object().Get<Rectangle>();
    // y grows upwards, so the start is the top left corner and the end is the bottom right one.
    const Vector2 start = view.ToLocal(below.ToScreen({below.LocalBox().min.x, below.LocalBox().max.y}));
    const Vector2 end = view.ToLocal(below.ToScreen({below.LocalBox().max.x, below.LocalBox().min.y}));
    const Box& box = view.LocalBox();
    const bool isRow = _direction == Direction::Right;
    const float before = isRow ? box.min.x - start.x : start.y - box.max.y;
    const float behind = isRow ? end.x - box.max.x : box.min.y - end.y;
    if (before > 0 || behind > 0) {
        // If the rectangle sticks out at both ends, its start takes precedence. At offset 200, a
        // top edge 30 units above the view leads to 170, and a bottom edge 50 units below it leads
        // to 250.
        SetOffset(std::clamp(_offset + (before > 0 ? -before : behind), 0.0f, Range()));
    }
}

void ScrollView::OnPointerDown(const PointerEvent&) {
    ++_fingers;
    _speed = 0;
    _goal.reset();
}

void ScrollView::OnPointerDrag(const PointerEvent& event) {
    const Rectangle& view = Object().Get<Rectangle>();
    // Converting both points and subtracting leaves the movement in the view's own units.
    float distance = Along(view.ToLocal(event.position) - view.ToLocal(event.position - event.move));
    const ScrollRange ends = GetScrollRange();
    if (_offset < ends.min || _offset > ends.max) {
        distance *= BeyondEndShare;
    }
    // Several events can arrive in one frame. Their sum lets OnUpdate work out the speed.
    _moved += distance;
    _offset += distance;
}

void ScrollView::OnPointerUp(const PointerEvent&) {
    // OnDisabled resets the count while a finger may still be down, so its release must not make
    // the count negative.
    _fingers = std::max(0, _fingers - 1);
}

bool ScrollView::WantsDrag(Vector2 fromStart) const {
    // An exactly diagonal movement counts as vertical.
    const bool isAlong = (std::abs(fromStart.x) > std::abs(fromStart.y)) == (_direction == Direction::Right);
    const ScrollRange ends = GetScrollRange();
    return isAlong && ends.max > ends.min;
}

bool ScrollView::OnWheel(float notches) {
    if (Range() <= 0 || HasPageAround()) {
        return false;
    }
    Turn(-notches * NotchDistance);
    return true;
}

/// Whether the view is a row on a page that scrolls vertically.
bool ScrollView::HasPageAround() const {
    // A column has no need to search: it starts with null, skips the loop and returns false.
    const SceneObject* above = _direction == Direction::Right ? Object().Parent() : nullptr;
    for (; above; above = above->Parent()) {
        const ScrollView* page = above->Find<ScrollView>();
        if (page && page->_direction == Direction::Down && page->Range() > 0) {
            return true;
        }
    }
    return false;
}

float ScrollView::Destination() const {
    // A speed that decays exponentially covers speed / decay in total, so 500 units per second
    // carry the content another 100 units. The ends aren't taken into account.
    return _goal.value_or(_offset + _speed / GlideDecay);
}

void ScrollView::Shift(float distance) {
    _offset += distance;
    // The goal moves along with the offset, so the distance still to scroll stays the same.
    if (_goal) {
        *_goal += distance;
    }
}

bool ScrollView::OnStep(Vector2 direction) {
    return Turn((_direction == Direction::Right ? direction.x : -direction.y) * NotchDistance);
}

/// Scrolls by a distance. Returns false if the view has already reached that end.
bool ScrollView::Turn(float distance) {
    // Counts from the goal if there is one, so that quick notches add up: two from offset 0 lead
    // to 200, even if the content has hardly moved yet.
    const float before = _goal.value_or(_offset);
    GlideTo(std::clamp(before + distance, 0.0f, Range()));
    return *_goal != before;
}

void ScrollView::OnUpdate(float deltaSeconds) {
    if (_fingers > 0) {
        if (deltaSeconds > 0) {
            // Averaging with the previous speed evens out jitter. It also halves the speed in each
            // frame in which the finger rests, so a release after a pause barely glides.
            _speed += (_moved / deltaSeconds - _speed) * 0.5f;
        }
        _moved = 0;
    } else if (_goal) {
        // The exponential makes the movement independent of the frame rate. It would never quite
        // arrive, hence the jump over the last half unit.
        _offset = *_goal + (_offset - *_goal) * std::exp(-NotchDecay * deltaSeconds);
        if (std::abs(_offset - *_goal) < 0.5f) {
            _offset = *_goal;
            _goal.reset();
        }
    } else {
        _offset += _speed * deltaSeconds;
        _speed = glides ? _speed * std::exp(-GlideDecay * deltaSeconds) : 0;
        const ScrollRange ends = GetScrollRange();
        // A derived class may set other ends than 0 and Range(). Beyond them the speed is dropped
        // and the excess shrinks: 40 units become about 20 after 0.05 seconds.
        const float inside = std::clamp(_offset, ends.min, ends.max);
        if (inside != _offset) {
            _speed = 0;
            _offset = inside + (_offset - inside) * std::exp(-ReturnDecay * deltaSeconds);
            _offset = std::abs(_offset - inside) < 0.5f ? inside : _offset;
        }
        _speed = std::abs(_speed) < 4 ? 0 : _speed;
    }
    ShowOffset();
}

void ScrollView::ShowOffset() {
    if (!content) {
        return;
    }
    Vector2& position = content->placement.position;
    float& shown = _direction == Direction::Right ? position.x : position.y;
    const float wanted = _direction == Direction::Right ? -_offset : _offset;
    // The bar is updated even if the content hasn't moved, since the range may have changed. The
    // event is raised last, when both are in place.
    const bool hasMoved = std::exchange(shown, wanted) != wanted;
    if (bar) {
        const float range = Range();
        const Vector2 size = Object().Get<Rectangle>().Size();
        const float seen = _direction == Direction::Right ? size.x : size.y;
        // A view of 300 units with a range of 600 gets a bar of one third. At offset 300 it starts
        // at 0.5 * 2/3, also one third. The minimum of 1 prevents a division by zero before the
        // first layout.
        const float length = seen / std::max(seen + range, 1.0f);
        const float start = range > 0 ? std::clamp(_offset / range, 0.0f, 1.0f) * (1 - length) : 0;
        bar->Object().SetActive(range > 0);
        if (_direction == Direction::Right) {
            bar->placement.anchorMin.x = start;
            bar->placement.anchorMax.x = start + length;
        } else {
            // Anchors count from the bottom, while the offset counts from the top.
            bar->placement.anchorMin.y = 1 - start - length;
            bar->placement.anchorMax.y = 1 - start;
        }
    }
    if (hasMoved) {
        OnScrolled(_offset);
    }
}

} // namespace platform
