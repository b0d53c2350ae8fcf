#pragma once

#include "core/runtime/Event.h"
#include "platform/ui/PointerTarget.h"
#include "platform/ui/Rectangle.h"

namespace platform {

/// Shows a part of a larger rectangle, moved by fingers, mouse and wheel.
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
    /// A row leaves the wheel to a column around it.
    bool OnWheel(float notches) override;
    /// Arrows scroll it where they lead to nothing else.
    bool OnStep(Vector2 way) override;

    /// How far the content has gone beyond the view's start, in units.
    float Offset() const { return _offset; }
    void SetOffset(float offset);
    /// The greatest useful offset, as of the last layout.
    float Range() const;
    /// Scrolls as little as it takes until the whole rectangle is seen, also when that was added just now.
    virtual void Reveal(const Rectangle& below);
    /// The target where keys come in that lead to one below this view from outside.
    virtual PointerTarget& EntranceTo(PointerTarget& below) const { return below; }

    bool glides = true; // on, after a finger has let go
    Handle<Rectangle> content;
    Handle<Rectangle> bar; // shows how much is seen, and where

protected:
    /// The offsets between which the view comes to rest.
    struct ScrollRange {
        float least;
        float most;
    };
    virtual ScrollRange GetScrollRange() const { return {0, Range()}; }

    bool IsHeld() const { return _fingers > 0; }
    bool HasPageAround() const;
    void GlideTo(float offset) {
        _speed = 0;
        _goal = offset;
    }
    /// The offset where the view would come to rest by itself.
    float Destination() const;
    /// Keeps the view in place when what is seen has moved within the content.
    void Shift(float way);

private:
    float Along(Vector2 v) const { return _direction == Direction::Right ? -v.x : v.y; }
    void ShowOffset();
    bool Turn(float way);

    const Direction _direction;
    float _offset = 0;
    float _speed = 0; // units a second
    float _moved = 0; // by fingers in this frame
    int _fingers = 0;
    std::optional<float> _goal; // the offset that it glides to
};

} // namespace platform
