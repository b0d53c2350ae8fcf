#pragma once

#include "match/RemoteEventsSender.h"
#include "players/Animators.h"
#include "players/signals/PlayerSignalBus.h"
#include "weapons/Arms.h"
#include "weapons/Weapons.h"

namespace weapons {

class AimingHelper final : public core::Implements<IAimingHelper> {
public:
    AimingHelper(const IArmsContextDatabase& arms, players::IPlayerBus& bus, players::IAnimatorController* animator,
                 match::IRemoteEventsSender* remote)
        : _arms(arms), _bus(bus), _animator(animator), _remote(remote) {}

    bool IsAiming(core::EntityId playerId) const override;
    void ChangeAiming(core::EntityId playerId) override;
    void StartAiming(core::EntityId playerId) override;
    void StopAiming(core::EntityId playerId) override;
    void PauseAiming(core::EntityId playerId) override;
    void RestoreAiming(core::EntityId playerId) override;

private:
    void Show(const ArmsContext& arms, bool isAiming);

    const IArmsContextDatabase& _arms;
    players::IPlayerBus& _bus;
    players::IAnimatorController* _animator;
    match::IRemoteEventsSender* _remote;
};

} // namespace weapons
