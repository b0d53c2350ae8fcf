/*
 * Chooses control values by the way the local player aims and by the input device. The helper
 * multiplies look input by the configured degrees and by the player's own setting for the same way
 * of aiming, then shortens the result to the character's limit. The change handler compares the
 * wanted fire mode and assistance with those it last passed on, and raises events on
 * PlayerControls only where they differ.
 */
#include "battle/input/ControlsSettings.h"

namespace battle {

using platform::InputDevice;

namespace {

enum class AimMode { Hips, Sights, Scope };

AimMode AimOf(const weapons::Weapon* weapon) {
    // A player without a weapon counts as aiming from the hip.
    if (!weapon || !weapon->WasAiming) {
        return AimMode::Hips;
    }
    const bool isSniper = weapon->WeaponInstance && weapon->WeaponInstance->Type == inventory::EWeaponType::SniperRifle;
    return isSniper ? AimMode::Scope : AimMode::Sights;
}

} // namespace

std::string PlayerControlsSettings::Fault() const {
    const auto isSet = [](const core::Vector2& speed) { return speed.x > 0 && speed.y > 0; };
    // Reports the first setting that fails. NaN fails too, because no comparison with it is true.
    return !isSet(Sensitivity)               ? "'Sensitivity' must be above 0"
           : !isSet(AimingSensitivity)       ? "'AimingSensitivity' must be above 0"
           : !isSet(SniperAimingSensitivity) ? "'SniperAimingSensitivity' must be above 0"
                                             : "";
}

float PlayerControlsHelper::Of(const shell::SensitivitySettingsData& values) const {
    const AimMode aim = AimOf(_entities.TryGet<weapons::Weapon>(_localPlayer.EntityId()));
    return aim == AimMode::Hips     ? values.HipsSensitivity
           : aim == AimMode::Sights ? values.AimingSensitivity
                                    : values.SniperAimingSensitivity;
}

const core::Vector2& PlayerControlsHelper::Of(const PlayerControlsSettings& values) const {
    const AimMode aim = AimOf(_entities.TryGet<weapons::Weapon>(_localPlayer.EntityId()));
    return aim == AimMode::Hips     ? values.Sensitivity
           : aim == AimMode::Sights ? values.AimingSensitivity
                                    : values.SniperAimingSensitivity;
}

core::Vector2 PlayerControlsHelper::ApplySensitivityAndLimit(core::Vector2 look) const {
    const core::Vector2& degrees = Of(_settings);
    const core::Vector2 turn = core::Vector2{look.x * degrees.x, look.y * degrees.y} * Sensitivity();
    const auto* character = _entities.TryGet<players::Character>(_localPlayer.EntityId());
    const float limit =
        character ? character->CurrentModel.RotationSpeedLimit : INFINITY; // no limit before the player has joined
    const float length = turn.Length();
    // Both axes shrink by the same factor, which keeps the direction: with a limit of 10, a turn
    // of (12, 16) has length 20 and becomes (6, 8).
    return length > limit ? turn * (limit / length) : turn;
}

weapons::EWeaponFireMode ControlsSettingsChangeHandler::FireMode() const {
    switch (_input.Device()) {
    case InputDevice::Touch:
        return _stored.ShootingKind();
    case InputDevice::Keys:
        return _stored.MouseShootingKind;
    default:
        return weapons::EWeaponFireMode::Manual;
    }
}

bool ControlsSettingsChangeHandler::AimingAssist() const {
    return _input.Device() == InputDevice::Keys ? _settings.HelpsMouse : _stored.AimingAssist();
}

void ControlsSettingsChangeHandler::Update(float) {
    // Changes must wait here, because Send would drop the command while the new value was already
    // stored as passed on.
    if (!_controls.Active()) {
        return;
    }
    // An empty optional differs from every mode, so a reset makes the next active update pass the
    // mode on again, even if it is unchanged.
    if (const auto mode = FireMode(); std::exchange(_fireMode, mode) != mode) {
        _controls.SetWeaponFireMode(mode);
    }
    if (const bool helps = AimingAssist(); std::exchange(_aimingAssist, helps) != helps) {
        _controls.SetAimingAssist(helps);
    }
}

} // namespace battle
