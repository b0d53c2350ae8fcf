#pragma once

#include "battle/input/Controls.h"
#include "game/online/NetworkHelper.h"
#include "inventory/AbilityControllers.h"
#include "weapons/Arms.h"
#include "weapons/Weapons.h"

namespace battle {

/// Sends commands for held buttons, aiming, jumps, reloads, melee attacks, abilities and consumables as soon as they
/// can take effect.
class HeldControls final : public core::Implements<core::IEarlyUpdatable, core::IDisposable> {
public:
    HeldControls(PlayerControls& controls, const players::ILocalPlayerProvider& localPlayer,
                 const inventory::IKineticAbilitiesController& abilities, const weapons::IWeaponDatabase& weapons,
                 const weapons::IPlayerArmsHelper& arms, const weapons::IArmsContextDatabase& hands,
                 const players::IPlayerInputHandler& inputs, const game::INetworkHelper& network);

    void EarlyUpdate(float deltaTime) override;
    void Dispose() override { _subscriptions.End(); }

private:
    /// The latest request. In online matches, it isn't repeated at once, because its effect is only visible after a
    /// delay.
    struct PendingRequest {
        std::optional<int32_t> Value;
        float SecondsToRetry = 0;
    };

    bool ShouldRequest(PendingRequest& request, int32_t value) const;
    void Aim(float deltaTime);
    void Reload(float deltaTime);
    void SendWaiting(float deltaTime);
    void SprintAndFly(players::ECharacterState state, float deltaTime);
    void Jump(const players::CharacterContext& context, float deltaTime);
    /// Selects the jetpack or sprinting. Players can only use one at a time, but have keys for both.
    void Choose(bool isJetpack);

    PlayerControls& _controls;
    const players::ILocalPlayerProvider& _localPlayer;
    const inventory::IKineticAbilitiesController& _abilities;
    const weapons::IWeaponDatabase& _weapons;
    const weapons::IPlayerArmsHelper& _arms;
    const weapons::IArmsContextDatabase& _hands;
    const players::IPlayerInputHandler& _inputs;
    const game::INetworkHelper& _network;
    PendingRequest _aimRequest;
    PendingRequest _moveRequest;     // to sprint, to fly, or to stop
    std::optional<bool> _hasJetpack; // whether the held key selected the jetpack; nullopt if none is held
    bool _isAimHeld = false;
    std::optional<bool> _wantsAim;     // requested by a held button; nullopt if presses toggle aiming
    float _aimBufferSeconds = 0;       // time left for a press that toggles aiming to wait until a weapon is in hand
    float _reloadBufferSeconds = 0;    // the same for a reload
    players::EInputCommand _waiting{}; // the ability, consumable or melee attack that waits for a weapon change
    float _waitingSeconds = 0;         // time left for it to wait
    float _jumpBufferSeconds = 0;      // time left in the air for a jump to wait until the player is on the ground
    float _flyBufferSeconds = 0;       // time left for a flight to start; each flight needs a new press
    core::Lifetime _subscriptions;
};

} // namespace battle
