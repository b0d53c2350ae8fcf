#pragma once

#include "core/math/Vectors.h"

#include <array>
#include <cstddef>
#include <utility>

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
    Shift,
    Control,
    Alt,
    Left,
    Right,
    Up,
    Down,
    MouseLeft,
    MouseRight,
    MouseMiddle,
    Count
};

/// The state of keyboard and mouse in this frame. A window feeds it; so can a test.
class Input {
public:
    bool IsDown(Key key) const { return At(key).isDown; }
    /// Went down since the last frame, even if it is up again.
    bool WasPressed(Key key) const { return At(key).wasPressed; }

    /// 1 while only the first is down, -1 while only the second is.
    float Axis(Key more, Key less) const { return static_cast<float>(IsDown(more)) - static_cast<float>(IsDown(less)); }

    /// Pixels from the upper left.
    core::Vector2 MousePosition() const { return _mousePosition; }
    /// Pixels moved since the last frame; goes on beyond the window's edge while the mouse is captured.
    core::Vector2 MouseMove() const { return _mouseMove; }
    float Wheel() const { return _wheel; }

    /// Asks the window to hide the pointer and keep it. How far it had moved until then doesn't count.
    void CaptureMouse(bool isCaptured) {
        if (std::exchange(_isMouseCaptured, isCaptured) != isCaptured) {
            _mouseMove = {};
        }
    }
    bool IsMouseCaptured() const { return _isMouseCaptured; }

    // What feeds it
    void BeginFrame() {
        for (State& key : _keys) {
            key.wasPressed = false;
        }
        _mouseMove = {};
        _wheel = 0;
    }
    void SetKey(Key key, bool isDown) {
        State& state = _keys[static_cast<size_t>(key)];
        state.wasPressed |= isDown && !state.isDown;
        state.isDown = isDown;
    }
    void MoveMouse(core::Vector2 position, core::Vector2 move) {
        _mousePosition = position;
        _mouseMove = _mouseMove + move;
    }
    void TurnWheel(float notches) { _wheel += notches; }
    /// When the window loses the keyboard, it will not hear of keys that go up.
    void ReleaseAll() {
        for (State& key : _keys) {
            key.isDown = false;
        }
    }

private:
    struct State {
        bool isDown = false;
        bool wasPressed = false;
    };
    const State& At(Key key) const { return _keys[static_cast<size_t>(key)]; }

    std::array<State, static_cast<size_t>(Key::Count)> _keys{};
    core::Vector2 _mousePosition;
    core::Vector2 _mouseMove;
    float _wheel = 0;
    bool _isMouseCaptured = false;
};

} // namespace platform
