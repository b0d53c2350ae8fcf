#pragma once

#include "battle/input/Controls.h"
#include "platform/host/Host.h"
#include "players/signals/PlayerListeners.h"
#include "shell/settings/Settings.h"
#include "weapons/WeaponSignals.h"
#include "weapons/Weapons.h"

// The player's settings for controls, applied to the current input device.

namespace battle {

/// Degrees by which the view turns, horizontally and vertically, when a finger moves by 80 UI units.
struct PlayerControlsSettings {
    static constexpr const char* ConfigName = "PlayerControlsSettings";

    core::Vector2 Sensitivity{80, 30};
    core::Vector2 AimingSensitivity{50, 20};
    core::Vector2 SniperAimingSensitivity{30, 10};
    bool HelpsMouse = false; // whether aiming assistance also applies to the mouse

    std::string Fault() const;
};
BOOST_DESCRIBE_STRUCT(PlayerControlsSettings, (), (Sensitivity, AimingSensitivity, SniperAimingSensitivity, HelpsMouse))

class PlayerControlsHelper final : public core::Implements<IPlayerControlsHelper> {
public:
    PlayerControlsHelper(const PlayerControlsSettings& settings, shell::IGameSettingsProvider& stored,
                         const players::ILocalPlayerProvider& localPlayer, const core::EntitiesContext& entities)
        : _settings(settings),
          _stored(stored.Data().SensitivitySettings),
          _localPlayer(localPlayer),
          _entities(entities) {}

    core::Vector2 ApplySensitivityAndLimit(core::Vector2 look) const override;
    float Sensitivity() const override { return Of(_stored); }

private:
    /// Returns the value for the way in which the local player aims: from the hip, through sights or through a scope.
    float Of(const shell::SensitivitySettingsData& values) const;
    const core::Vector2& Of(const PlayerControlsSettings& values) const;

    const PlayerControlsSettings& _settings;
    const shell::SensitivitySettingsData& _stored;
    const players::ILocalPlayerProvider& _localPlayer;
    const core::EntitiesContext& _entities;
};

/// Applies auto-fire and aiming assistance as appropriate for the input device. Touch input uses the player's settings.
/// With a mouse, firing is manual unless the player has changed the fire mode with a key, and there is normally no
/// assistance. With a gamepad, firing is always manual.
class ControlsSettingsChangeHandler final
    : public core::Implements<core::IUpdatable, players::IPlayerEnableListener, weapons::IWeaponChangedListener> {
public:
    ControlsSettingsChangeHandler(platform::Host& host, PlayerControls& controls,
                                  const players::ILocalPlayerProvider& localPlayer,
                                  shell::IGameSettingsProvider& stored, const PlayerControlsSettings& settings)
        : _input(host.Input()),
          _controls(controls),
          _localPlayer(localPlayer),
          _stored(stored.Data().ControlsSettings),
          _settings(settings) {}

    void Update(float deltaTime) override;
    void OnPlayerEnable(const players::PlayerEnableSignal& signal) override {
        if (_localPlayer.IsLocal(signal.Player.EntityId)) {
            _fireMode.reset();
            _aimingAssist.reset();
        }
    }
    void OnWeaponChanged(const weapons::WeaponChangedSignal& signal) override {
        if (_localPlayer.IsLocal(signal.PlayerId)) {
            _fireMode.reset();
        }
    }

private:
    weapons::EWeaponFireMode FireMode() const;
    bool AimingAssist() const;

    const platform::Input& _input;
    PlayerControls& _controls;
    const players::ILocalPlayerProvider& _localPlayer;
    const shell::ControlsSettingsData& _stored;
    const PlayerControlsSettings& _settings;
    // The settings last passed to `_controls`; nullopt if they must be passed again, e.g. after a respawn
    std::optional<weapons::EWeaponFireMode> _fireMode;
    std::optional<bool> _aimingAssist;
};

} // namespace battle
