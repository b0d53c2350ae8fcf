#pragma once

#include "battle/input/Controls.h"
#include "inventory/Inventory.h"
#include "platform/host/Host.h"
#include "shell/settings/Settings.h"

namespace battle {

/// As it is read beside what it does; empty for fingers.
std::string NameOfKey(players::EInputCommand command, platform::InputDevice device);
/// The same before what it does, in one line.
std::string KeyBefore(players::EInputCommand command, platform::InputDevice device);

/// By mouse and game pad, in one frame.
core::Vector2 DegreesTurned(const platform::Input& input, float deltaTime);

/// Says which keys of keyboard, mouse and game pad do what.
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
    /// Only by keys that are held: one of them may be meant for a third weapon, as other games have it.
    void PutAway(float deltaTime);
    void ChangeFireMode();

    platform::Input& _input;
    PlayerControls& _controls;
    UiControls& _uiControls;
    const players::ILocalPlayerProvider& _localPlayer;
    const inventory::IWeaponHandling& _hands;
    shell::IGameSettingsProvider& _settings;
    bool _sprintsByPad = false;
    platform::Key _putsAwayBy = platform::Key::Digit3;
    float _puttingAway = 0; // seconds so far
    core::Lifetime _subscription;
};

} // namespace battle
