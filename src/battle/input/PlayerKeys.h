#pragma once

#include "battle/input/Controls.h"
#include "inventory/Inventory.h"
#include "platform/host/Host.h"
#include "shell/settings/Keys.h"
#include "shell/settings/Settings.h"

namespace battle {

/// How far the view is turned by mouse and game pad, in one frame.
core::Vector2 DegreesTurned(const platform::Input& input, float deltaTime);

/// Leads the player by keyboard, mouse and game pad.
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
    /// Puts the weapon away, only by keys that are held: one of them may be meant for a third weapon, as other games
    /// have it.
    void PutAway(float deltaTime);
    void ChangeFireMode();

    platform::Input& _input;
    PlayerControls& _controls;
    UiControls& _uiControls;
    const players::ILocalPlayerProvider& _localPlayer;
    const inventory::IWeaponHandling& _hands;
    shell::IGameSettingsProvider& _settings;
    bool _sprintsByPad = false;
    shell::KeyAction _putsAwayFor = shell::KeyAction::ThrowWeaponAway;
    float _puttingAway = 0; // seconds so far
    core::Lifetime _subscription;
};

} // namespace battle
