#include "platform/input/Input.h"

#include <algorithm>
#include <utility>

namespace platform {

void Input::ConsumeKeyboard() {
    for (size_t key = 0; key < static_cast<size_t>(Key::MouseLeft); ++key) {
        _keys[key].isConsumed = true;
    }
}

void Input::CaptureMouse(bool isCaptured) {
    if (std::exchange(_isMouseCaptured, isCaptured) != isCaptured) {
        _mouseMove = {};
    }
}

void Input::BeginFrame() {
    for (State& key : _keys) {
        key.wasPressed = false;
        key.isConsumed &= key.isDown;
    }
    _mouseMove = {};
    _wheel = 0;
    _pointerChanges.clear();
    _strokes.clear();
}

void Input::SetKey(Key key, bool isDown) {
    State& state = At(key);
    const bool isNew = isDown != state.isDown;
    if (isDown) {
        _device = IsPadKey(key) ? InputDevice::Pad : IsMouseButton(key) ? MouseDevice() : InputDevice::Keys;
    }
    state.isConsumed |= IsMouseButton(key) && _emulatesTouch;
    if (isDown && isNew) {
        state.wasPressed = true;
        state.pressNumber = ++_presses;
    }
    state.isDown = isDown;
    if (IsMouseButton(key)) {
        if (isNew && !(isDown && !IsPointerShown())) {
            const int id = -1 - (static_cast<int>(key) - static_cast<int>(Key::MouseLeft));
            SetPointer(isDown ? PointerChange::Kind::Down : PointerChange::Kind::Up, {id, _mousePosition});
        }
    } else if (isDown) {
        AddKeyPress(key);
    }
}

void Input::SetStick(PadStick stick, core::Vector2 pushed) {
    constexpr float DeadZone = 0.16f;
    const float length = pushed.Length();
    const float share = std::clamp((length - DeadZone) / (1 - DeadZone), 0.0f, 1.0f);
    _sticks[static_cast<size_t>(stick)] = share > 0 ? pushed * (share / length) : core::Vector2();
    if (share > 0) {
        _device = InputDevice::Pad;
    }
}

void Input::MoveMouse(core::Vector2 position, core::Vector2 move) {
    _mousePosition = position;
    _mouseMove = _mouseMove + move;
    if (move.x != 0 || move.y != 0) {
        _device = MouseDevice();
    }
    for (size_t i = 0; i < _pointers.size(); ++i) {
        if (_pointers[i].id < 0) {
            SetPointer(PointerChange::Kind::Move, {_pointers[i].id, position});
        }
    }
}

void Input::SetPointer(PointerChange::Kind kind, const Pointer& pointer) {
    const auto known = std::ranges::find(_pointers, pointer.id, &Pointer::id);
    if (kind == PointerChange::Kind::Down && known == _pointers.end()) {
        _pointers.push_back(pointer);
    } else if (kind == PointerChange::Kind::Move && known != _pointers.end()) {
        *known = pointer;
    } else if (kind != PointerChange::Kind::Down && known != _pointers.end()) {
        _pointers.erase(known);
    } else {
        return;
    }
    if (pointer.id >= 0) {
        _device = InputDevice::Touch;
    }
    _pointerChanges.push_back({kind, pointer});
}

void Input::ReleaseAll() {
    for (State& key : _keys) {
        key.isDown = false;
    }
    _sticks = {};
    while (!_pointers.empty()) {
        SetPointer(PointerChange::Kind::Cancel, _pointers.back());
    }
}

} // namespace platform
