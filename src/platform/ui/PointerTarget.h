#pragma once

#include "platform/drawing/flat/Flat.h"
#include "platform/input/Input.h"
#include "platform/scene/SceneObject.h"

namespace platform {

struct PointerEvent {
    int id = 0;       // the id of the Pointer
    Vector2 position; // pixels from the screen's lower left corner
    Vector2 move;     // since the last event
    /// The touched object that lies under it; null when there is none.
    SceneObject* object = nullptr;
};

/// Hears of the pointers that go down on its object's rectangle, or on one below it that has no target of its own. A
/// pointer stays with its target, wherever it moves.
class PointerTarget : public Component {
public:
    virtual void OnPointerDown(const PointerEvent& /*event*/) {}
    virtual void OnPointerDrag(const PointerEvent& /*event*/) {}
    virtual void OnPointerUp(const PointerEvent& /*event*/) {}

    /// Whether the pointer is over it: then its going up is a click.
    bool IsUnder(const PointerEvent& event) const {
        return event.object && (event.object == &Object() || event.object->IsDescendantOf(Object()));
    }

    virtual bool CanBeUsed() const { return true; }
    /// Whether the second half of a double click counts. The first half pressed this target, too, or something else
    /// that was in its place until then.
    virtual bool TakesSecondPress(bool /*tookFirst*/) const { return true; }

    /// Once a pointer has moved a little, the nearest target above the touched one that wants such a drag gets it, and
    /// the other's press ends without a click.
    virtual bool WantsDrag(Vector2 /*fromStart*/) const { return false; }
    /// False hands the wheel on to the next target above.
    virtual bool OnWheel(float /*notches*/) { return false; }

    /// The mouse or the selection has come to it, or left it.
    virtual void OnHover(bool /*isOver*/) {}

    // What keyboards and pads may do with it, see Selection
    virtual bool CanBeSelected() const { return false; }
    /// Escape presses it.
    virtual bool IsBackButton() const { return false; }
    /// Enter presses it while nothing is selected.
    virtual bool IsDefaultButton() const { return false; }
    /// A target comes last when one first does something else there: the selection doesn't begin with it, only comes
    /// back to it.
    virtual bool IsSelectedLast() const { return false; }
    /// It stands for what is in use, of several things to choose from: the selection begins there.
    virtual bool IsChosen() const { return false; }
    virtual void OnKeyPress() {}
    /// True when the arrow has changed it, and doesn't lead away.
    virtual bool OnStep(Vector2 /*way*/) { return false; }
};

/// Takes what is typed while it has the focus.
class TextTarget : public PointerTarget {
public:
    virtual void OnFocus(bool /*hasFocus*/) {}
    virtual void OnStroke(const Stroke& stroke) = 0;
};

} // namespace platform
