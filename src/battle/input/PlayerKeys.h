#pragma once

#include "battle/cameras/Cameras.h"
#include "battle/input/Controls.h"
#include "battle/players/LocalPlayer.h"
#include "core/mediation/Lifecycle.h"
#include "core/mediation/Updatables.h"
#include "inventory/AbilityControllers.h"
#include "match/WeaponHandling.h"
#include "platform/host/Host.h"
#include "players/input/PlayerInput.h"
#include "players/movement/CharacterContext.h"
#include "shell/settings/Settings.h"
#include "weapons/Arms.h"
#include "weapons/Weapons.h"

namespace battle {

/// Leads the local player by mouse and keys.
class PlayerKeys final : public core::Implements<core::IEarlyUpdatable, core::IDisposable> {
public:
    PlayerKeys(platform::Host& host, const ILocalPlayerProvider& localPlayer, players::IPlayerInputHandler& input,
               const players::ICharacterContextDatabase& contexts, inventory::IKineticAbilitiesController& abilities,
               const weapons::IFireModeController& fireModes, match::WeaponHandling& hands,
               const weapons::IWeaponDatabase& weapons, const weapons::IPlayerArmsHelper& arms,
               shell::IGameSettingsProvider& settings, shell::ICameraSettings& cameraSettings,
               ICameraSwitchController& cameras, PlayerControls& controls);

    void EarlyUpdate(float deltaTime) override;
    void Dispose() override { _subscription.End(); }

private:
    void Look(float deltaTime);
    float Sensitivity() const;
    void Walk(float deltaTime);
    void UseAbilities(players::ECharacterState state);
    void Jump(const players::CharacterContext& context, float deltaTime);
    void ChangeWeapon();
    void UseWeapon();
    void Aim();
    void ChangeView();

    platform::Host& _host;
    const ILocalPlayerProvider& _localPlayer;
    players::IPlayerInputHandler& _input;
    const players::ICharacterContextDatabase& _contexts;
    inventory::IKineticAbilitiesController& _abilities;
    const weapons::IFireModeController& _fireModes;
    match::WeaponHandling& _hands;
    const weapons::IWeaponDatabase& _weapons;
    const weapons::IPlayerArmsHelper& _arms;
    shell::IGameSettingsProvider& _settings;
    shell::ICameraSettings& _cameraSettings;
    ICameraSwitchController& _cameras;
    PlayerControls& _controls;
    core::EntityId _self;
    inventory::AbilityId _kineticAbility; // chosen last
    bool _isTriggerPulled = false;
    bool _isAimHeld = false;
    float _jumpWishSeconds = 0; // how long a pressed jump still waits for the ground
    core::Lifetime _subscription;
};

} // namespace battle
