#pragma once

#include "platform/ui/LastPress.h"

#include <vector>

namespace platform {

class Interface;
class Painter;
class Rectangle;

/// Controls the interface with keyboards and pads: arrows move from control to control, Enter presses, Escape goes
/// back. The shoulder buttons of a pad switch between tabs, and its menu button presses the default button. Moving a
/// pointer ends the selection.
class Selection {
public:
    explicit Selection(Interface& interface) : _interface(interface) {}

    /// Handles key strokes. Those that it uses are hidden from the game.
    void HandleStrokes(Input& input);
    /// Moves the selection into a window that is opening, as soon as the window accepts presses.
    void Enter(Rectangle& window);
    /// Presses the topmost back button; returns false if there is none.
    bool GoBack();

    bool IsActive() const { return _isActive; }
    /// Returns the selected control, or null if there is none.
    PointerTarget* Get() const { return _selected.Get(); }
    void Paint(Painter& painter) const;

private:
    bool HandleKey(Key key);
    bool PressDefaultButton();
    PointerTarget* Topmost(bool (PointerTarget::*matches)() const) const;
    bool SwitchTab(int direction);
    void Press();
    /// Presses a target, unless that is the second half of a double press.
    void Accept(PointerTarget& target);
    void Use(PointerTarget& target);
    void Move(Vector2 direction);
    void Select(PointerTarget* target);
    PointerTarget* FindStart();
    PointerTarget* FindSuccessor() const;
    bool IsOnTop(const SceneObject& object, Vector2 position) const;
    PointerTarget* FindRemembered(const std::vector<PointerTarget*>& open) const;

    /// A control that was pressed. The selection returns to it when the window that it has opened is closed.
    struct Pressed {
        Handle<PointerTarget> target;
        Handle<SceneObject> list; // parent of the control
        Vector2 position;         // position on the screen
    };

    Interface& _interface;
    bool _isActive = false;
    bool _isEntering = false;
    bool _wentBack = false; // whether the last press was on a back button
    // Shorter than for clicks, because players often double-click out of habit, but don't press keys twice.
    LastPress _accepted{LastPress::ReactionSeconds};
    Key _lastKey = Key::Count;
    Handle<Rectangle> _window; // the window that the selection will enter once it has opened
    Handle<PointerTarget> _selected;
    Handle<SceneObject> _list; // parent of the selected control
    Box _lastBox;              // last position of the selected control on the screen
    // Controls to return to when the windows that they have opened are closed.
    std::vector<Pressed> _pressed;
};

} // namespace platform
