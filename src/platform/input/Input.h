#pragma once

#include "core/math/Vectors.h"

#include <array>
#include <cstddef>
#include <span>
#include <vector>

namespace platform {

/// Keys, by their positions on an American keyboard.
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
    // Gamepad
    PadLeft,
    PadRight,
    PadUp,
    PadDown,
    PadAccept,
    PadBack,
    PadWest, // the left one of the four main buttons
    PadNorth,
    PadMenu,
    PadView, // the small button to the left of PadMenu
    PadLeftShoulder,
    PadRightShoulder,
    PadLeftTrigger,
    PadRightTrigger,
    PadLeftStick, // pressed like a button
    PadRightStick,
    MouseLeft,
    MouseRight,
    MouseMiddle,
    Count
};

inline bool IsPadKey(Key key) {
    return key >= Key::PadLeft && key <= Key::PadRightStick;
}
inline bool IsMouseButton(Key key) {
    return key >= Key::MouseLeft;
}

enum class PadStick { Left, Right };

/// The kind of device that the player uses.
enum class InputDevice { Keys, Pad, Touch };

/// A finger on the screen, or a held mouse button while the pointer is visible. Fingers are numbered from 0. The left,
/// right and middle mouse buttons are -1, -2 and -3.
struct Pointer {
    int id = 0;
    core::Vector2 position; // pixels from the upper left corner
};

struct PointerChange {
    enum class Kind { Down, Move, Up, Cancel };

    Kind kind;
    Pointer pointer;
};

/// A typed character, or a pressed key (`codePoint` is then 0). Keys repeat while they are held.
struct Stroke {
    char32_t codePoint = 0;
    Key key = Key::Count;
    bool hasShift = false;   // Shift was held at the same time
    bool hasControl = false; // without Alt, because some keyboards type characters with both
};

/// The state of keyboard, mouse, game pads and fingers in the current frame. It is set by a window or by a test.
class Input {
public:
    bool IsDown(Key key) const { return At(key).isDown && !At(key).isConsumed; }
    /// Whether the key has been pressed since the last frame, even if it has been released again.
    bool WasPressed(Key key) const { return At(key).wasPressed && !At(key).isConsumed; }
    /// Returns a number that is higher the later the key was pressed, or 0 if it isn't down.
    int64_t PressNumber(Key key) const { return IsDown(key) ? At(key).pressNumber : 0; }

    /// Returns 1 if only the first key is down, -1 if only the second is, and 0 otherwise.
    float Axis(Key positive, Key negative) const {
        return static_cast<float>(IsDown(positive)) - static_cast<float>(IsDown(negative));
    }

    /// Returns how far a stick is pushed to the right and up: 0 at rest, 1 at its edge.
    core::Vector2 Stick(PadStick stick) const { return _sticks[static_cast<size_t>(stick)]; }

    /// Returns the device that was used last.
    InputDevice Device() const { return _device; }

    /// Returns the mouse position in pixels from the upper left corner.
    core::Vector2 MousePosition() const { return _mousePosition; }
    /// Returns how far the mouse has moved since the last frame, in pixels. A captured mouse can move beyond the
    /// window's edge. Returns zero while the capture is suspended.
    core::Vector2 MouseMove() const { return IsPointerShown() && _isMouseCaptured ? core::Vector2() : _mouseMove; }
    float Wheel() const { return _wheel; }

    /// Pointers() returns the pointers that are down now. PointerChanges() and Strokes() return everything that has
    /// happened since the last frame, in order.
    std::span<const Pointer> Pointers() const { return _pointers; }
    std::span<const PointerChange> PointerChanges() const { return _pointerChanges; }
    std::span<const Stroke> Strokes() const { return _strokes; }

    // The interface consumes input that the rest of the game must not receive.
    /// Hides a key until it is pressed again.
    void Consume(Key key) { At(key).isConsumed = true; }
    void ConsumeKeyboard();
    void ConsumeWheel() { _wheel = 0; }

    /// Asks the window to hide the pointer and keep it inside, or to release it again. Any change discards the mouse
    /// movement of this frame so far.
    void CaptureMouse(bool isCaptured);
    bool IsMouseCaptured() const { return _isMouseCaptured; }
    /// Shows the pointer although the game has captured the mouse, for menus on top of the game. Meanwhile, the game
    /// receives no mouse movement.
    void SuspendMouseCapture(bool isSuspended) { _isCaptureSuspended = isSuspended; }
    bool IsPointerShown() const { return !_isMouseCaptured || _isCaptureSuspended || _emulatesTouch; }
    /// Treats the mouse as a finger, to try out touch controls.
    void EmulateTouch() {
        _emulatesTouch = true;
        _device = InputDevice::Touch;
    }

    /// Asks the window for text input, which opens the on-screen keyboard on a phone.
    void ExpectText(bool isExpected) { _isTextExpected = isExpected; }
    bool IsTextExpected() const { return _isTextExpected; }

    // Called by the source of the input
    void BeginFrame();
    void SetKey(Key key, bool isDown);
    /// Adds a key press that only menus react to.
    void AddKeyPress(Key key) {
        const bool hasControl = At(Key::Control).isDown && !At(Key::Alt).isDown;
        _strokes.push_back({0, key, At(Key::Shift).isDown, hasControl});
    }
    /// Ignores small values, because sticks never return exactly to their centre.
    void SetStick(PadStick stick, core::Vector2 pushed);
    void Type(char32_t codePoint) { _strokes.push_back({codePoint, Key::Count}); }
    void MoveMouse(core::Vector2 position, core::Vector2 move);
    void TurnWheel(float notches) { _wheel += notches; }
    /// Ignores movements and releases of pointers that aren't down.
    void SetPointer(PointerChange::Kind kind, const Pointer& pointer);
    /// Releases everything that is held. Must be called when input stops arriving, e.g. because the window has lost the
    /// focus: later releases aren't reported.
    void ReleaseAll();

private:
    struct State {
        bool isDown = false;
        bool wasPressed = false;
        bool isConsumed = false;
        int64_t pressNumber = 0;
    };
    InputDevice MouseDevice() const { return _emulatesTouch ? InputDevice::Touch : InputDevice::Keys; }
    State& At(Key key) { return _keys[static_cast<size_t>(key)]; }
    const State& At(Key key) const { return _keys[static_cast<size_t>(key)]; }

    std::array<State, static_cast<size_t>(Key::Count)> _keys{};
    int64_t _presses = 0;                 // of all keys so far
    core::Vector2 _mousePosition{-1, -1}; // unknown until the mouse first moves
    core::Vector2 _mouseMove;
    float _wheel = 0;
    bool _isMouseCaptured = false;
    bool _isCaptureSuspended = false;
    bool _emulatesTouch = false;
    InputDevice _device = InputDevice::Keys;
    std::array<core::Vector2, 2> _sticks{};
    bool _isTextExpected = false;
    std::vector<Pointer> _pointers;
    std::vector<PointerChange> _pointerChanges;
    std::vector<Stroke> _strokes;
};

} // namespace platform
