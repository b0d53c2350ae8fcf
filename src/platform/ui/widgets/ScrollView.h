#pragma once

#include "core/runtime/Event.h"
#include "platform/ui/PointerTarget.h"
#include "platform/ui/Rectangle.h"

namespace platform {

/// Shows a part of a larger rectangle, which fingers, mouse and wheel can scroll.
class ScrollView : public PointerTarget {
public:
    core::Event<float> OnScrolled; // the new offset

    explicit ScrollView(Direction direction) : _direction(direction) {}

    void OnUpdate(float deltaSeconds) override;
    void OnDisabled() override {
        _fingers = 0;
        _speed = 0;
    }
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerDrag(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    bool WantsDrag(Vector2 fromStart) const override;
    /// Ignores the wheel if all of the content is visible, or if this is a row inside a column that can scroll.
    bool OnWheel(float notches) override;
    /// Arrow keys scroll the view if there is no control that they could move to.
    bool OnStep(Vector2 direction) override;

    /// Returns how far the content is scrolled, in UI units.
    float Offset() const { return _offset; }
    void SetOffset(float offset);
    /// Returns the largest useful offset, as of the last layout.
    float Range() const;
    /// Scrolls just far enough to show a whole rectangle, even one that has only just been added.
    virtual void Reveal(const Rectangle& below);
    /// Returns the control to select when the selection enters this view from outside. `below` is the control in this
    /// view that would be selected otherwise.
    virtual PointerTarget& EntranceTo(PointerTarget& below) const { return below; }

    bool glides = true; // continues to scroll after a finger is lifted
    Handle<Rectangle> content;
    Handle<Rectangle> bar; // shows which part of the content is visible

protected:
    /// The range of offsets at which the view can come to rest.
    struct ScrollRange {
        float min;
        float max;
    };
    virtual ScrollRange GetScrollRange() const { return {0, Range()}; }

    bool IsHeld() const { return _fingers > 0; }
    bool HasPageAround() const;
    void GlideTo(float offset) {
        _speed = 0;
        _goal = offset;
    }
    /// Returns the offset at which the view would come to rest by itself.
    float Destination() const;
    /// Corrects the offset when the visible content has moved, so that it stays in place on the screen.
    void Shift(float distance);

private:
    float Along(Vector2 v) const { return _direction == Direction::Right ? -v.x : v.y; }
    void ShowOffset();
    bool Turn(float distance);

    const Direction _direction;
    float _offset = 0;
    float _speed = 0; // UI units per second
    float _moved = 0; // distance covered by fingers in this frame
    int _fingers = 0;
    std::optional<float> _goal; // offset that the view is scrolling to
};

} // namespace platform
