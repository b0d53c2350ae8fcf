#pragma once

#include "platform/drawing/flat/Flat.h"
#include "platform/input/Input.h"
#include "platform/scene/SceneObject.h"

namespace platform {

struct PointerEvent {
    int id = 0;       // the id of the Pointer
    Vector2 position; // pixels from the screen's lower left corner
    Vector2 move;     // movement since the last event
    /// The topmost touchable object that was under the pointer; null if there was none, or if it has been destroyed.
    Handle<SceneObject> object;
};

/// Receives the events of pointers that go down on its object's rectangle, or on a descendant that has no target of its
/// own. A pointer stays with its target wherever it moves, unless another target takes over the drag.
class PointerTarget : public Component {
public:
    virtual void OnPointerDown(const PointerEvent& /*event*/) {}
    virtual void OnPointerDrag(const PointerEvent& /*event*/) {}
    virtual void OnPointerUp(const PointerEvent& /*event*/) {}
    /// Offers a pointer that was already down when the target appeared, e.g. a finger that waits on a loading screen.
    /// Returns whether the target takes it. Most targets only react to new presses.
    virtual bool OnPointerFound(const PointerEvent& /*event*/) { return false; }

    /// Whether the pointer is over this target, so that releasing it counts as a click.
    bool IsUnder(const PointerEvent& event) const {
        return event.object && (event.object == &Object() || event.object->IsDescendantOf(Object()));
    }

    virtual bool CanBeUsed() const { return true; }
    /// Whether the second half of a double click counts as a press. `tookFirst` is true if the first half pressed this
    /// target as well, and false if it pressed something else that was in its place.
    virtual bool TakesSecondPress(bool /*tookFirst*/) const { return true; }
    /// Whether a press may cost money. If so, the second half of a double click is ignored even if it comes late.
    virtual bool SpendsMoney() const { return false; }

    /// Whether this target takes over a drag in this direction. Once a pointer has moved a little, the drag goes to the
    /// nearest target that wants it, starting at the touched one and moving up the hierarchy. If that is another
    /// target, the press of the touched one ends without a click.
    virtual bool WantsDrag(Vector2 /*fromStart*/) const { return false; }
    /// Returns false to pass the wheel on to the next target up the hierarchy.
    virtual bool OnWheel(float /*notches*/) { return false; }

    /// Called when the mouse or the selection enters or leaves the target.
    virtual void OnHover(bool /*isOver*/) {}

    // How keyboards and pads can use the target; see Selection
    virtual bool CanBeSelected() const { return false; }
    /// Whether Escape presses it.
    virtual bool IsBackButton() const { return false; }
    /// Whether Enter presses it while nothing is selected.
    virtual bool IsDefaultButton() const { return false; }
    /// Whether players usually do something else in this view first. The selection then doesn't start here, but it
    /// returns here when the player goes back.
    virtual bool IsSelectedLast() const { return false; }
    /// Whether this is the chosen one of several options. The selection starts here, unless there is a default button
    /// or the player has already pressed a control in this view.
    virtual bool IsChosen() const { return false; }
    virtual void OnKeyPress() {}
    /// Handles an arrow key. Returns true if the target uses it, so that the selection doesn't move on.
    virtual bool OnStep(Vector2 /*direction*/) { return false; }
};

/// Receives typed text while it has the focus.
class TextTarget : public PointerTarget {
public:
    virtual void OnFocus(bool /*hasFocus*/) {}
    virtual void OnStroke(const Stroke& stroke) = 0;
};

} // namespace platform
