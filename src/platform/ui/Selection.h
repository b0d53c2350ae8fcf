#pragma once

#include "platform/ui/LastPress.h"

#include <vector>

namespace platform {

class Interface;
class Painter;
class Rectangle;

/// What keyboard and pad do in the interface: arrows lead from control to control, Enter presses, Escape goes back.
/// A pad's shoulders turn the pages behind tabs, and its menu button presses what leads on. A pointer that moves takes
/// over.
class Selection {
public:
    explicit Selection(Interface& interface) : _interface(interface) {}

    /// Takes the strokes that it answers from the game.
    void TakeStrokes(Input& input, double now);
    /// Goes on in a window that comes up, once that takes presses.
    void Enter(Rectangle& window);
    /// Presses the topmost control that leads back; false when there is none.
    bool GoBack();

    bool IsLeading() const { return _isLeading; }
    /// Null when there is nothing to select.
    PointerTarget* Get() const { return _selected.Get(); }
    void Paint(Painter& painter) const;

private:
    bool Answer(Key key);
    bool GoOn();
    PointerTarget* Topmost(bool (PointerTarget::*leads)() const) const;
    bool TurnPage(int way);
    void Press();
    /// Presses a target, unless that is the second half of a double press.
    void Accept(PointerTarget& target);
    void Use(PointerTarget& target);
    void Move(Vector2 way);
    void Select(PointerTarget* target);
    PointerTarget* Start();
    PointerTarget* Successor() const;
    bool IsOnTop(const SceneObject& object, Vector2 place) const;
    PointerTarget* Remembered(const std::vector<PointerTarget*>& open) const;

    /// Where to go on when the window that a press has opened is gone.
    struct Pressed {
        Handle<PointerTarget> target;
        Handle<SceneObject> list; // which it was in
        Vector2 place;            // on the screen
    };

    Interface& _interface;
    bool _isLeading = false;
    bool _isEntering = false;
    bool _wentBack = false; // rather than on, with the last press
    LastPress _accepted;
    Key _lastKey = Key::Count;
    Handle<Rectangle> _window; // that one enters
    Handle<PointerTarget> _selected;
    Handle<SceneObject> _list; // the list that the selected one stands in
    Box _place;                // where it was on the screen
    std::vector<Pressed> _pressed;
};

} // namespace platform
