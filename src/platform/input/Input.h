#pragma once

#include "core/math/Vectors.h"

#include <array>
#include <cstddef>
#include <span>
#include <vector>

namespace platform {

/// Keys by their place on an American keyboard.
enum class Key {
    A,
    B,
    C,
    D,
    E,
    F,
    G,
    H,
    I,
    J,
    K,
    L,
    M,
    N,
    O,
    P,
    Q,
    R,
    S,
    T,
    U,
    V,
    W,
    X,
    Y,
    Z,
    Digit0,
    Digit1,
    Digit2,
    Digit3,
    Digit4,
    Digit5,
    Digit6,
    Digit7,
    Digit8,
    Digit9,
    F1,
    F2,
    F3,
    F4,
    F5,
    F6,
    F7,
    F8,
    F9,
    F10,
    F11,
    F12,
    Space,
    Enter,
    Escape,
    Tab,
    Backspace,
    Delete,
    Home,
    End,
    Shift,
    Control,
    Alt,
    Left,
    Right,
    Up,
    Down,
    // Keys of a game pad
    PadLeft,
    PadRight,
    PadUp,
    PadDown,
    PadAccept,
    PadBack,
    PadWest, // left of these two
    PadNorth,
    PadMenu,
    PadView, // beside it
    PadLeftShoulder,
    PadRightShoulder,
    PadLeftTrigger,
    PadRightTrigger,
    PadLeftStick, // pressed
    PadRightStick,
    MouseLeft,
    MouseRight,
    MouseMiddle,
    Count
};

inline bool IsOfPad(Key key) {
    return key >= Key::PadLeft && key <= Key::PadRightStick;
}
inline bool IsOfMouse(Key key) {
    return key >= Key::MouseLeft;
}

enum class PadStick { Left, Right };

/// What the player has in hands.
enum class InputDevice { Keys, Pad, Fingers };

/// A finger on the screen or a held button of a mouse that shows its pointer. Fingers count from 0; the mouse's left,
/// right and middle button are -1, -2 and -3.
struct Pointer {
    int id = 0;
    core::Vector2 position; // pixels from the upper left
};

struct PointerChange {
    enum class Kind { Down, Move, Up, Cancel };

    Kind kind;
    Pointer pointer;
};

/// A letter typed, or a key that edits (then the letter is 0). A held key strikes again and again.
struct Stroke {
    char32_t letter = 0;
    Key key = Key::Count;
    bool hasShift = false; // which was down meanwhile
    bool hasControl = false;
};

/// The state of keyboard, mouse, game pads and fingers in this frame. A window feeds it; so can a test.
class Input {
public:
    bool IsDown(Key key) const { return At(key).isDown && !At(key).isTaken; }
    /// Went down since the last frame, even if it is up again.
    bool WasPressed(Key key) const { return At(key).wasPressed && !At(key).isTaken; }

    /// 1 while only the first is down, -1 while only the second is.
    float Axis(Key more, Key less) const { return static_cast<float>(IsDown(more)) - static_cast<float>(IsDown(less)); }

    /// How far a stick is pushed to the right and up: 0 at rest, 1 at its edge.
    core::Vector2 Stick(PadStick stick) const { return _sticks[static_cast<size_t>(stick)]; }

    /// The device that was used last.
    InputDevice Device() const { return _device; }

    /// Pixels from the upper left.
    core::Vector2 MousePosition() const { return _mousePosition; }
    /// Pixels moved since the last frame; goes on beyond the window's edge while the mouse is captured.
    core::Vector2 MouseMove() const { return IsPointerShown() && _isMouseCaptured ? core::Vector2() : _mouseMove; }
    float Wheel() const { return _wheel; }

    /// What is down now, and what happened to it since the last frame, in order.
    std::span<const Pointer> Pointers() const { return _pointers; }
    std::span<const PointerChange> PointerChanges() const { return _pointerChanges; }
    std::span<const Stroke> Strokes() const { return _strokes; }

    // The interface takes what the rest of the game must not see.
    /// Until the key goes down anew.
    void Take(Key key) { At(key).isTaken = true; }
    void TakeKeyboard();
    void TakeWheel() { _wheel = 0; }

    /// Asks the window to hide the pointer and keep it. How far it had moved until then doesn't count.
    void CaptureMouse(bool isCaptured);
    bool IsMouseCaptured() const { return _isMouseCaptured; }
    /// Shows the pointer although the game has the mouse, for what lies over the game. The game notices only that the
    /// mouse rests.
    void LendMouse(bool isLent) { _isMouseLent = isLent; }
    bool IsPointerShown() const { return !_isMouseCaptured || _isMouseLent || _isMouseFinger; }
    /// Lets the mouse be one finger, to try out what is made for fingers.
    void TouchWithMouse() {
        _isMouseFinger = true;
        _device = InputDevice::Fingers;
    }

    /// Asks the window for letters: a telephone shows its keyboard.
    void ExpectText(bool isExpected) { _isTextExpected = isExpected; }
    bool IsTextExpected() const { return _isTextExpected; }

    // What feeds it
    void BeginFrame();
    void SetKey(Key key, bool isDown);
    /// Notes a stroke of what leads through menus like a key, but isn't one in play.
    void Strike(Key key) { _strokes.push_back({0, key, At(Key::Shift).isDown, At(Key::Control).isDown}); }
    /// Sticks never come to rest in their very middle.
    void SetStick(PadStick stick, core::Vector2 pushed);
    void Type(char32_t letter) { _strokes.push_back({letter, Key::Count}); }
    void MoveMouse(core::Vector2 position, core::Vector2 move);
    void TurnWheel(float notches) { _wheel += notches; }
    /// A change of what isn't down is ignored.
    void SetPointer(PointerChange::Kind kind, const Pointer& pointer);
    /// Lets go of all keys when the window loses the keyboard, for it will not hear of what goes up.
    void ReleaseAll();

private:
    struct State {
        bool isDown = false;
        bool wasPressed = false;
        bool isTaken = false;
    };
    InputDevice MouseDevice() const { return _isMouseFinger ? InputDevice::Fingers : InputDevice::Keys; }
    State& At(Key key) { return _keys[static_cast<size_t>(key)]; }
    const State& At(Key key) const { return _keys[static_cast<size_t>(key)]; }

    std::array<State, static_cast<size_t>(Key::Count)> _keys{};
    core::Vector2 _mousePosition{-1, -1}; // nowhere yet
    core::Vector2 _mouseMove;
    float _wheel = 0;
    bool _isMouseCaptured = false;
    bool _isMouseLent = false;
    bool _isMouseFinger = false;
    InputDevice _device = InputDevice::Keys;
    std::array<core::Vector2, 2> _sticks{};
    bool _isTextExpected = false;
    std::vector<Pointer> _pointers;
    std::vector<PointerChange> _pointerChanges;
    std::vector<Stroke> _strokes;
};

} // namespace platform
