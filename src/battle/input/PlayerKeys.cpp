/*
 * Turns the state of keyboard, mouse and gamepad into calls on the player's and the UI's controls.
 * Each OnSteer event runs Steer, which goes through walking, turning, held keys, weapon changes,
 * putting away and single presses in that order. Walking has to come before the held keys, because
 * it works out the gamepad sprint that they report. What must outlast a frame is kept in fields:
 * the gamepad sprint, the part of a wheel notch not yet used, and the time a put-away key has been
 * held.
 */
#include "battle/input/PlayerKeys.h"

#include <cmath>

namespace battle {

using platform::InputDevice;
using shell::KeyAction;

PlayerKeys::PlayerKeys(platform::Host& host, PlayerControls& controls, UiControls& uiControls,
                       const players::ILocalPlayerProvider& localPlayer, const inventory::IWeaponHandling& hands,
                       shell::IGameSettingsProvider& settings)
    : _input(host.Input()),
      _controls(controls),
      _uiControls(uiControls),
      _localPlayer(localPlayer),
      _hands(hands),
      _settings(settings) {
    _controls.OnSteer.Subscribe(_subscription, [this](float deltaTime) { Steer(deltaTime); });
}

void PlayerKeys::Steer(float deltaTime) {
    Walk();
    _controls.Turn(DegreesTurned(_input, deltaTime));
    Hold();
    ChangeWeapon();
    PutAway(deltaTime);
    Press();
}

void PlayerKeys::Walk() {
    const core::Vector2 keys{Direction(_input, KeyAction::Right, KeyAction::Left),
                             Direction(_input, KeyAction::Forward, KeyAction::Back)};
    const core::Vector2 stick = _input.Stick(platform::PadStick::Left);
    if (!players::IsEmpty(keys)) { // idle keys must not stop movement by touch
        _controls.Move.Set(keys);
    } else if (!players::IsEmpty(stick)) {
        _controls.Move.Set(stick);
    }
    constexpr float MinForward = 0.5f;
    // A press starts the sprint, and it then lasts without the button until the stick drops to 0.5
    // or less. Pressed at 0.8, it survives 0.6 and ends at 0.5; pushing forward again needs a new
    // press.
    _isPadSprinting =
        stick.y > MinForward && (_isPadSprinting || WasPressed(_input, KeyAction::Sprint, InputDevice::Pad));
}

core::Vector2 DegreesTurned(const platform::Input& input, float deltaTime) {
    constexpr float DegreesPerPixel = 0.09f;
    constexpr core::Vector2 PadDegreesPerSecond{230, 150};
    constexpr float PadFineness = 0.7f; // exponent that makes small stick movements more precise
    const core::Vector2 mouse = input.IsMouseCaptured() ? input.MouseMove() : core::Vector2();
    const core::Vector2 stick = input.Stick(platform::PadStick::Right);
    // The direction stays and the length becomes length^1.7: a stick pushed halfway gives about
    // 0.31, so 71 instead of 230 degrees per second sideways.
    const core::Vector2 speed = stick * std::pow(stick.Length(), PadFineness);
    // The mouse reports a distance, so only the stick's speed is multiplied by the time: 100
    // pixels turn 9 degrees at any frame rate.
    return {mouse.x * DegreesPerPixel + speed.x * PadDegreesPerSecond.x * deltaTime,
            -mouse.y * DegreesPerPixel + speed.y * PadDegreesPerSecond.y * deltaTime};
}

void PlayerKeys::Hold() {
    const auto isPulled = [this](InputDevice device) { // a click may be shorter than a frame
        return IsDown(_input, KeyAction::Shoot, device) || WasPressed(_input, KeyAction::Shoot, device);
    };
    HeldInput& held = _controls.Held;
    // Flags are only added here, so one that is already set stays set even if its key is up.
    held.Sprint |= _isPadSprinting || (IsDown(_input, KeyAction::Sprint, InputDevice::Keys) &&
                                       Direction(_input, KeyAction::Forward, KeyAction::Back) > 0);
    held.Fly |= IsDown(_input, KeyAction::Fly);
    held.Aim |= IsDown(_input, KeyAction::Aim);
    const bool isClicked = isPulled(InputDevice::Keys);
    if (isClicked || isPulled(InputDevice::Pad)) {
        _controls.Attack();
    }
    // Press runs after this method, so a fire mode switched there first counts in the next frame.
    const bool isAutoFire = _settings.Data().ControlsSettings.MouseShootingKind == weapons::EWeaponFireMode::Auto;
    if (isClicked && isAutoFire && _controls.IsAllowed(players::EInputCommand::FirePress)) {
        _controls.Send(players::EInputCommand::Attack); // otherwise a click would only restart the delay of auto-fire
    }
}

void PlayerKeys::Press() {
    constexpr std::pair<KeyAction, core::Event<> PlayerControls::*> Events[] = {
        {KeyAction::Jump, &PlayerControls::Jump},
        {KeyAction::Reload, &PlayerControls::Reload},
        {KeyAction::Melee, &PlayerControls::QuickAttack},
        {KeyAction::Ability, &PlayerControls::UseActiveAbility},
        {KeyAction::Consumable, &PlayerControls::UseConsumable}};
    for (const auto& [action, event] : Events) {
        if (WasPressed(_input, action)) {
            (_controls.*event)();
        }
    }
    if (WasPressed(_input, KeyAction::FireMode)) {
        ChangeFireMode();
    }
    if (WasPressed(_input, KeyAction::SwitchCamera)) {
        _uiControls.SwitchCamera();
    }
}

void PlayerKeys::ChangeWeapon() {
    const core::EntityId self = _localPlayer.EntityId();
    // ChangeWeapon takes no slot, so without this check the key of the weapon in hand would switch
    // away from it.
    const auto draw = [&](int32_t cell) {
        if (!_hands.IsChosen(self, cell)) {
            _controls.ChangeWeapon();
        }
    };
    // At most one of these happens per frame, and the first match wins. Wheel movement in the same
    // frame as a weapon key is dropped, not added up.
    if (WasPressed(_input, KeyAction::FirstWeapon)) {
        draw(1); // slot 1, where players have their primary weapon after a respawn
    } else if (WasPressed(_input, KeyAction::SecondWeapon)) {
        draw(0);
    } else if (WasPressed(_input, KeyAction::SwitchWeapon)) {
        _controls.ChangeWeapon();
    } else if (_input.Wheel() != 0) {
        TurnWheel(_input.Wheel());
    } else if (WasPressed(_input, KeyAction::PickUpWeapon)) {
        _uiControls.TakeOfferedWeapon();
    }
}

void PlayerKeys::TurnWheel(float notches) {
    constexpr float Tolerance = 0.01f; // for rounding errors
    _wheelNotches += notches;
    // A sum of 2.5 changes the weapon twice and leaves 0.5; turning back by 0.5 then leaves 0
    // without a change.
    for (; std::abs(_wheelNotches) > 1 - Tolerance; _wheelNotches -= std::copysign(1.0f, _wheelNotches)) {
        _controls.ChangeWeapon();
    }
}

void PlayerKeys::PutAway(float deltaTime) {
    constexpr float HoldSeconds = 0.4f;
    const KeyAction request = IsDown(_input, KeyAction::DropWeapon) ? KeyAction::DropWeapon : KeyAction::Fists;
    // When the other key takes over, the exchange returns the old action, so the time starts again
    // from 0.
    const bool isHeld = IsDown(_input, request) && std::exchange(_putAwayAction, request) == request;
    // Comparing the time before and after this frame sends the command once per hold: going from
    // 0.35 to 0.45 sends it, going on to 0.55 doesn't.
    const float before = std::exchange(_putAwaySeconds, isHeld ? _putAwaySeconds + deltaTime : 0);
    if (before < HoldSeconds && _putAwaySeconds >= HoldSeconds) {
        _controls.Send(request == KeyAction::Fists ? players::EInputCommand::PickUpFists
                                                   : players::EInputCommand::ThrowWeaponAway);
    }
}

void PlayerKeys::ChangeFireMode() {
    using enum weapons::EWeaponFireMode;
    weapons::EWeaponFireMode& mode = _settings.Data().ControlsSettings.MouseShootingKind;
    mode = mode == Manual ? Auto : Manual;
    _settings.Save();
}

} // namespace battle
