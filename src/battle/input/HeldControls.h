#pragma once

#include "battle/input/Controls.h"
#include "game/online/NetworkHelper.h"
#include "inventory/AbilityControllers.h"
#include "weapons/Arms.h"
#include "weapons/Weapons.h"

namespace battle {

/// Asks for what is held down, and for a jump, in the moment in which it can come true.
class HeldControls final : public core::Implements<core::IEarlyUpdatable, core::IDisposable> {
public:
    HeldControls(PlayerControls& controls, const players::ILocalPlayerProvider& localPlayer,
                 const inventory::IKineticAbilitiesController& abilities, const weapons::IWeaponDatabase& weapons,
                 const weapons::IPlayerArmsHelper& arms, const game::INetworkHelper& network);

    void EarlyUpdate(float deltaTime) override;
    void Dispose() override { _subscriptions.End(); }

private:
    /// What was asked for last. Who plays on a server sees the answer only after a while.
    struct PendingRequest {
        std::optional<int32_t> What;
        float SecondsToAgain = 0;
    };

    bool ShouldRequest(PendingRequest& request, int32_t what) const;
    void Aim();
    void SprintAndFly(players::ECharacterState state, float deltaTime);
    void Jump(const players::CharacterContext& context, float deltaTime);
    /// A loadout has but one of them, the controls both.
    void Choose(bool isJetpack);

    PlayerControls& _controls;
    const players::ILocalPlayerProvider& _localPlayer;
    const inventory::IKineticAbilitiesController& _abilities;
    const weapons::IWeaponDatabase& _weapons;
    const weapons::IPlayerArmsHelper& _arms;
    const game::INetworkHelper& _network;
    PendingRequest _aimRequest;
    PendingRequest _moveRequest;     // to sprint or fly, or to end that
    std::optional<bool> _hasJetpack; // as chosen last
    bool _isAimHeld = false;
    std::optional<bool> _wantsAim; // since it was held or let go; nothing when a press changes it
    float _jumpBufferSeconds = 0;  // how long a pressed jump still waits for the ground
    float _flyBufferSeconds = 0;   // and a pressed jetpack to take off; each flight needs a press of its own
    core::Lifetime _subscriptions;
};

} // namespace battle
