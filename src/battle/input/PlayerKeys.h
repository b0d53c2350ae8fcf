#pragma once

#include "battle/input/Controls.h"
#include "inventory/Inventory.h"
#include "platform/host/Host.h"
#include "shell/settings/Keys.h"
#include "shell/settings/Settings.h"

namespace battle {

/// Returns the angle by which the mouse and gamepad turn the view in this frame, in degrees, before the player's
/// sensitivity setting is applied.
core::Vector2 DegreesTurned(const platform::Input& input, float deltaTime);

/// Controls the player with keyboard, mouse and gamepad.
class PlayerKeys final : public core::Implements<core::IDisposable> {
public:
    PlayerKeys(platform::Host& host, PlayerControls& controls, UiControls& uiControls,
               const players::ILocalPlayerProvider& localPlayer, const inventory::IWeaponHandling& hands,
               shell::IGameSettingsProvider& settings);

    void Dispose() override { _subscription.End(); }

private:
    void Steer(float deltaTime);
    void Walk();
    void Hold();
    void Press();
    void ChangeWeapon();
    /// Changes the weapon once per notch. Fine wheels and touchpads report a notch in parts, which are added up.
    void TurnWheel(float notches);
    /// Puts the weapon away, or drops it, once the key for it has been held for a moment. Short presses are ignored,
    /// because other games use one of these keys for a third weapon.
    void PutAway(float deltaTime);
    void ChangeFireMode();

    platform::Input& _input;
    PlayerControls& _controls;
    UiControls& _uiControls;
    const players::ILocalPlayerProvider& _localPlayer;
    const inventory::IWeaponHandling& _hands;
    shell::IGameSettingsProvider& _settings;
    bool _isPadSprinting = false;
    float _wheelNotches = 0; // turned since the last change of weapon
    shell::KeyAction _putAwayAction = shell::KeyAction::DropWeapon;
    float _putAwaySeconds = 0; // seconds for which the key for `_putAwayAction` has been held
    core::Lifetime _subscription;
};

} // namespace battle
