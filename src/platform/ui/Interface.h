#pragma once

#include "core/runtime/Event.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/LastPress.h"
#include "platform/ui/PointerTarget.h"
#include "platform/ui/Selection.h"

namespace platform {

/// All canvases of a game. Decides which controls receive the pointers and the keyboard. Works without a window.
class Interface {
public:
    // Sets the size of the screen and its safe area, in pixels from the lower left corner
    void SetScreen(Vector2 size) { SetScreen(size, {{}, size}); }
    void SetScreen(Vector2 size, const Box& safeArea) {
        _screen = size;
        _safeArea = safeArea;
    }
    Vector2 Screen() const { return _screen; }
    /// Sets the density of the screen, which determines how far a press may move before it becomes a drag. 0 means that
    /// the density is unknown.
    void SetDensity(float dotsPerInch) { _dotsPerInch = dotsPerInch; }
    /// Returns how far a press may move before it becomes a drag, in pixels.
    int DragThreshold() const;
    /// Returns the area that isn't covered by an edge, cut-out or rounded corner of the device.
    const Box& SafeArea() const { return _safeArea; }

    /// Passes pointers, wheel and key strokes to their targets, and hides them from the game. `now` is in seconds since
    /// the start of the program, including pauses.
    void HandleInput(Input& input, double now);
    /// Returns the time that was last passed to HandleInput.
    double Now() const { return _now; }
    /// Updates the positions of all rectangles. The host does this once per frame. A view can call it if it needs
    /// current positions sooner.
    void LayOut();
    void Paint(Painter& painter) const;
    /// Whether the interface covers the world completely.
    bool HidesWorld() const;

    /// Returns all pointers that are down, even those that don't touch anything.
    const std::vector<PointerEvent>& Pointers() const { return _pointers; }
    /// Returns the rectangle that receives pointers at this point; null if there is none.
    Rectangle* Find(Vector2 screen) const;

    /// Whether a pointer could touch the target now, or after scrolling.
    bool IsReachable(const PointerTarget& target) const;
    /// Returns all reachable targets, from back to front.
    std::vector<PointerTarget*> Reachable() const;

    /// Raised when a control is pressed, with any device, right before the control reacts. Clicks and taps on controls
    /// that can't be selected don't raise it.
    core::Event<const PointerTarget&> OnPress;

    /// Moves the selection into a window that is opening. Otherwise it would stay on a panel that is still visible.
    void Enter(Rectangle& window) { _selection.Enter(window); }
    /// Goes back, like the Escape key.
    void GoBack() { _selection.GoBack(); }

    /// Gives the keyboard focus to a target. Null removes it from the current one.
    void Focus(TextTarget* target);
    TextTarget* Focused() const { return _focused.Get(); }

private:
    friend class Canvas;

    struct Press {
        int id;
        Handle<PointerTarget> target; // empty if the pointer went down on nothing
        Vector2 start;
        bool isInterrupted = false; // the target has disappeared since the press, even if it has returned
        bool isFound = false;       // the target has taken a pointer that went down elsewhere
        bool isDrag = false;
        bool isSecondHalf = false; // second half of a double click; its target is only notified if it becomes a drag
    };

    void Add(Canvas& canvas);
    void Remove(Canvas& canvas) { std::erase(_canvases, &canvas); }

    PointerEvent EventOf(const Pointer& pointer, Vector2 last) const;
    void Begin(const PointerEvent& event, Input& input);
    void End(const Press& press, const PointerEvent& event);
    bool IsSecondHalf(const PointerEvent& event, const PointerTarget& target) const;
    void Drag(Press& press, const PointerEvent& event);
    /// Offers pointers without a target to the one that they had before, or to the one where they went down.
    void ContinuePresses(const Input& input);
    void Hover(const Input& input);
    void TurnWheel(Input& input);

    Vector2 _screen = Canvas::ReferenceSize;
    Box _safeArea{{}, Canvas::ReferenceSize};
    float _dotsPerInch = 0;
    std::vector<Canvas*> _canvases; // later ones are on top
    std::vector<PointerEvent> _pointers;
    std::vector<Press> _presses;
    LastPress _click{LastPress::DoubleClickSeconds};
    Vector2 _clickPosition;
    double _now = 0;
    Handle<PointerTarget> _hovered;
    Handle<TextTarget> _focused;
    Selection _selection{*this};
};

} // namespace platform
