#pragma once

#include "battle/players/LocalPlayer.h"
#include "players/signals/PlayerListeners.h"
#include "weapons/Aiming.h"

namespace battle {

/// The player whom the local player aims at, friend or enemy.
class TargetUnderAim final
    : public core::Implements<weapons::IDamageableRaycastListener, players::IPlayerDeadListener> {
public:
    explicit TargetUnderAim(const ILocalPlayerProvider& localPlayer) : _localPlayer(localPlayer) {}

    /// The player in the line of fire; null if there is none.
    core::EntityId Id() const { return _id; }
    float Distance() const { return _distance; } // metres

    void OnDamageableUnderRay(core::EntityId playerId, core::EntityId damageableId, float distance) override {
        if (_localPlayer.IsLocal(playerId)) {
            _id = damageableId;
            _distance = distance;
        }
    }
    void OnDamageableExitRay(core::EntityId playerId, core::EntityId) override {
        if (_localPlayer.IsLocal(playerId)) {
            _id = {};
        }
    }
    /// Resets the target when the local player dies, because OnDamageableExitRay isn't called then.
    void OnPlayerDead(const players::PlayerDeadSignal& signal) override {
        if (_localPlayer.IsLocal(signal.Player.EntityId)) {
            _id = {};
        }
    }

private:
    const ILocalPlayerProvider& _localPlayer;
    core::EntityId _id;
    float _distance = 0;
};

} // namespace battle
