#pragma once

#include "core/collections/Dictionary.h"
#include "core/container/List.h"
#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "physics/queries/IPhysAPI.h"
#include "players/signals/PlayerListeners.h"
#include "weapons/Aiming.h"

namespace weapons {

/// Reports ten times a second which player each person aims at.
class TargetsInAimRayController final
    : public core::Implements<core::IUpdatable, players::IPlayerEnableListener, players::IPlayerDisableListener,
                              players::IPlayerDeadListener, players::IPlayerRemovedListener> {
public:
    TargetsInAimRayController(const core::EntitiesContext& entities, physics::IPhysAPI& physics,
                              const core::List<IDamageableRaycastListener>& listeners);

    void Update(float deltaTime) override;
    void OnPlayerEnable(const players::PlayerEnableSignal& signal) override;
    void OnPlayerDisable(const players::PlayerDisableSignal& signal) override { _rays.Remove(signal.Player.EntityId); }
    void OnPlayerDead(const players::PlayerDeadSignal& signal) override { _rays.Remove(signal.Player.EntityId); }
    void OnPlayerRemoved(const players::PlayerRemovedSignal& signal) override { _rays.Remove(signal.Player.EntityId); }

private:
    struct AimState {
        core::EntityId TargetId;                               // null if no player is under the crosshair
        std::vector<const btCollisionObject*> IgnoreColliders; // the player's own colliders
    };

    void Cast(core::EntityId playerId, AimState& aimed);

    const core::EntitiesContext& _entities;
    physics::IPhysAPI& _physics;
    const core::List<IDamageableRaycastListener>& _listeners;
    int _players;
    int _obstacles;
    float _raycastTimer; // seconds until the next raycasts
    core::Dictionary<core::EntityId, AimState> _rays;
};

} // namespace weapons
