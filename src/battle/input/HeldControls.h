#pragma once

#include "battle/input/Controls.h"
#include "game/online/NetworkHelper.h"
#include "inventory/AbilityControllers.h"
#include "weapons/Arms.h"
#include "weapons/Weapons.h"

namespace battle {

/// Sends commands for held buttons, jumps and reloads as soon as they can take effect.
class HeldControls final : public core::Implements<core::IEarlyUpdatable, core::IDisposable> {
public:
    HeldControls(PlayerControls& controls, const players::ILocalPlayerProvider& localPlayer,
                 const inventory::IKineticAbilitiesController& abilities, const weapons::IWeaponDatabase& weapons,
                 const weapons::IPlayerArmsHelper& arms, const game::INetworkHelper& network);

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
    void Aim();
    void Reload(float deltaTime);
    void SprintAndFly(players::ECharacterState state, float deltaTime);
    void Jump(const players::CharacterContext& context, float deltaTime);
    /// Selects the jetpack or sprinting. Players can only use one at a time, but have keys for both.
    void Choose(bool isJetpack);

    PlayerControls& _controls;
    const players::ILocalPlayerProvider& _localPlayer;
    const inventory::IKineticAbilitiesController& _abilities;
    const weapons::IWeaponDatabase& _weapons;
    const weapons::IPlayerArmsHelper& _arms;
    const game::INetworkHelper& _network;
    PendingRequest _aimRequest;
    PendingRequest _moveRequest;     // to sprint, to fly, or to stop
    std::optional<bool> _hasJetpack; // whether the held key selected the jetpack; nullopt if none is held
    bool _isAimHeld = false;
    std::optional<bool> _wantsAim;   // requested by a held button; nullopt if presses toggle aiming
    float _reloadBufferSeconds = 0;  // time left for a reload to wait until a weapon is in hand
    bool _isTriggerHeld = false;     // in this frame
    bool _wasTriggerReleased = true; // since the last request to reload
    float _jumpBufferSeconds = 0;    // time left in the air for a jump to wait until the player is on the ground
    float _flyBufferSeconds = 0;     // time left for a flight to start; each flight needs a new press
    core::Lifetime _subscriptions;
};

} // namespace battle
