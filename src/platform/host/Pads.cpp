#include "platform/host/Pads.h"

#include <algorithm>
#include <utility>

namespace platform {

static constexpr int DeadZone = 12000; // out of 32767; below this, a stick counts as released

static std::optional<Key> KeyOfPad(int button) {
    static constexpr std::pair<int, Key> Keys[] = {{SDL_CONTROLLER_BUTTON_DPAD_LEFT, Key::PadLeft},
                                                   {SDL_CONTROLLER_BUTTON_DPAD_RIGHT, Key::PadRight},
                                                   {SDL_CONTROLLER_BUTTON_DPAD_UP, Key::PadUp},
                                                   {SDL_CONTROLLER_BUTTON_DPAD_DOWN, Key::PadDown},
                                                   {SDL_CONTROLLER_BUTTON_A, Key::PadAccept},
                                                   {SDL_CONTROLLER_BUTTON_B, Key::PadBack},
                                                   {SDL_CONTROLLER_BUTTON_X, Key::PadWest},
                                                   {SDL_CONTROLLER_BUTTON_Y, Key::PadNorth},
                                                   {SDL_CONTROLLER_BUTTON_START, Key::PadMenu},
                                                   {SDL_CONTROLLER_BUTTON_BACK, Key::PadView},
                                                   {SDL_CONTROLLER_BUTTON_LEFTSHOULDER, Key::PadLeftShoulder},
                                                   {SDL_CONTROLLER_BUTTON_RIGHTSHOULDER, Key::PadRightShoulder},
                                                   {SDL_CONTROLLER_BUTTON_LEFTSTICK, Key::PadLeftStick},
                                                   {SDL_CONTROLLER_BUTTON_RIGHTSTICK, Key::PadRightStick}};
    const auto* found = std::ranges::find(Keys, button, [](const auto& entry) { return entry.first; });
    return found == std::end(Keys) ? std::nullopt : std::optional(found->second);
}

Pads::~Pads() {
    for (SDL_GameController* pad : _pads) {
        SDL_GameControllerClose(pad);
    }
    SDL_QuitSubSystem(SDL_INIT_GAMECONTROLLER);
}

void Pads::HandleEvent(const SDL_Event& event, Input& input) {
    switch (event.type) {
    case SDL_CONTROLLERDEVICEADDED:
        return Add(event.cdevice.which);
    case SDL_CONTROLLERDEVICEREMOVED:
        return Remove(event.cdevice.which, input);
    case SDL_CONTROLLERBUTTONDOWN:
    case SDL_CONTROLLERBUTTONUP:
        if (IsActivePad(event.cbutton.which, event.type == SDL_CONTROLLERBUTTONDOWN, input)) {
            if (const auto key = KeyOfPad(event.cbutton.button)) {
                SetKey(*key, event.type == SDL_CONTROLLERBUTTONDOWN, input);
            }
        }
        return;
    case SDL_CONTROLLERAXISMOTION:
        if (IsActivePad(event.caxis.which, std::abs(event.caxis.value) > DeadZone, input)) {
            MoveAxis(event.caxis.axis, event.caxis.value, input);
        }
        return;
    default:
        return;
    }
}

void Pads::Add(int device) {
    if (SDL_GameController* pad = SDL_GameControllerOpen(device)) {
        _pads.push_back(pad);
    }
}

void Pads::Remove(SDL_JoystickID id, Input& input) {
    if (SDL_GameController* pad = SDL_GameControllerFromInstanceID(id)) {
        std::erase(_pads, pad);
        SDL_GameControllerClose(pad);
    }
    if (id != _activePad) {
        return;
    }
    _activePad = -1;
    ReleaseAll(input);
    if (input.Device() == InputDevice::Pad) {
        input.CaptureMouse(false); // opens the menu of a match, because nobody controls the character without the pad
    }
}

bool Pads::IsActivePad(SDL_JoystickID id, bool isUsed, Input& input) {
    if (id != _activePad && (isUsed || _activePad < 0)) {
        ReleaseAll(input);
        _activePad = id;
    }
    return id == _activePad;
}

void Pads::ReleaseAll(Input& input) {
    for (int key = static_cast<int>(Key::PadLeft); key <= static_cast<int>(Key::PadRightStick); ++key) {
        SetKey(static_cast<Key>(key), false, input); // no event will report their release
    }
    _axes = {};
    _horizontal = _vertical = 0;
    UpdateSticks(input);
}

void Pads::SetKey(Key key, bool isDown, Input& input) {
    if (_down.test(static_cast<size_t>(key)) != isDown) { // triggers send an event for every small movement
        _down.flip(static_cast<size_t>(key));
        input.SetKey(key, isDown);
    }
    Hold(key, isDown);
}

void Pads::MoveAxis(int axis, int value, Input& input) {
    constexpr int PressThreshold = 9000; // out of 32767; above this, a trigger counts as pulled
    // Lower than PressThreshold, so that a trembling finger doesn't fire repeatedly.
    constexpr int ReleaseThreshold = 6000;
    if (axis == SDL_CONTROLLER_AXIS_TRIGGERLEFT || axis == SDL_CONTROLLER_AXIS_TRIGGERRIGHT) {
        const bool isLeft = axis == SDL_CONTROLLER_AXIS_TRIGGERLEFT;
        const Key trigger = isLeft ? Key::PadLeftTrigger : Key::PadRightTrigger;
        return SetKey(trigger, value > (_down.test(static_cast<size_t>(trigger)) ? ReleaseThreshold : PressThreshold),
                      input);
    }
    if (axis >= 0 && axis < static_cast<int>(_axes.size())) {
        _axes[static_cast<size_t>(axis)] = value;
        UpdateSticks(input);
        NavigateMenu(axis, value, input);
    }
}

void Pads::Hold(Key key, bool isHeld) {
    constexpr Uint32 RepeatDelay = 400;
    if (isHeld && _held != key) {
        _held = key;
        _nextRepeat = SDL_GetTicks() + RepeatDelay;
    } else if (!isHeld && _held == key) {
        _held.reset();
    }
}

void Pads::UpdateSticks(Input& input) const {
    const auto stick = [this](int across, int along) {
        constexpr float Edge = 32767;
        return core::Vector2{static_cast<float>(_axes[static_cast<size_t>(across)]) / Edge,
                             static_cast<float>(-_axes[static_cast<size_t>(along)]) / Edge};
    };
    input.SetStick(PadStick::Left, stick(SDL_CONTROLLER_AXIS_LEFTX, SDL_CONTROLLER_AXIS_LEFTY));
    input.SetStick(PadStick::Right, stick(SDL_CONTROLLER_AXIS_RIGHTX, SDL_CONTROLLER_AXIS_RIGHTY));
}

void Pads::NavigateMenu(int axis, int value, Input& input) {
    constexpr int PushThreshold = 20000; // out of 32767; above this, a stick counts as pushed
    if (axis != SDL_CONTROLLER_AXIS_LEFTX && axis != SDL_CONTROLLER_AXIS_LEFTY) {
        return;
    }
    const bool mustBeReleased = MustStickBeReleased();
    int& direction = axis == SDL_CONTROLLER_AXIS_LEFTX ? _horizontal : _vertical;
    const int before = std::exchange(direction, value > PushThreshold        ? 1
                                                : value < -PushThreshold     ? -1
                                                : std::abs(value) < DeadZone ? 0
                                                                             : direction);
    const Key less = axis == SDL_CONTROLLER_AXIS_LEFTX ? Key::PadLeft : Key::PadUp;
    const Key more = axis == SDL_CONTROLLER_AXIS_LEFTX ? Key::PadRight : Key::PadDown;
    if (mustBeReleased) {
        return;
    }
    if (direction != before) {
        Hold(less, direction < 0);
        Hold(more, direction > 0);
    }
    if (direction != before && direction != 0) {
        input.AddKeyPress(direction < 0 ? less : more);
    }
}

bool Pads::MustStickBeReleased() {
    const bool isPushed = _horizontal != 0 || _vertical != 0;
    _mustBeReleased &= isPushed || !SDL_TICKS_PASSED(SDL_GetTicks(), _navigatesFrom);
    return _mustBeReleased;
}

void Pads::RepeatHeldButton(Input& input) {
    constexpr Uint32 Pause = 70;
    constexpr Uint32 Rest = 150;
    const Uint32 now = SDL_GetTicks();
    const bool isPushed = _horizontal != 0 || _vertical != 0;
    if (input.IsMouseCaptured() || (isPushed && MustStickBeReleased())) {
        _mustBeReleased = true;
        _navigatesFrom = now + Rest;
        _held.reset();
    }
    if (_held && SDL_TICKS_PASSED(now, _nextRepeat)) {
        input.AddKeyPress(*_held);
        _nextRepeat = now + Pause;
    }
}

} // namespace platform
