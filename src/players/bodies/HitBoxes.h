#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "physics/MotionSmoother.h"
#include "players/bodies/Body.h"
#include "players/signals/PlayerListeners.h"

// Hit boxes are children of a player's physical object, on a layer of their own.

namespace players {

/// Finds the hit boxes of a new player. From then on whoever shows or leads the body moves them.
class BodyHitCollidersFiller final : public core::Implements<IPlayerAddedListener> {
public:
    explicit BodyHitCollidersFiller(core::EntitiesContext& entities) : _entities(entities) {}

    void OnPlayerAdded(const PlayerAddedSignal& signal) override;

private:
    core::EntitiesContext& _entities;
};

/// Shots pass through the dead.
class PlayerCollidersController final : public core::Implements<IPlayerDeadListener, IPlayerEnableListener> {
public:
    explicit PlayerCollidersController(core::EntitiesContext& entities) : _entities(entities) {}

    void OnPlayerDead(const PlayerDeadSignal& signal) override { SetEnabled(signal.Player.EntityId, false); }
    void OnPlayerEnable(const PlayerEnableSignal& signal) override { SetEnabled(signal.Player.EntityId, true); }

private:
    void SetEnabled(core::EntityId playerId, bool isEnabled);

    core::EntitiesContext& _entities;
};

/// Leads the hit boxes where no animated bodies do: they stand with the player, and the head bows with the look. What
/// somebody else simulates is hit where it is seen.
class HitBoxesDriver final : public core::Implements<core::IEarlyUpdatable, IPlayerEnableListener> {
public:
    HitBoxesDriver(core::EntitiesContext& entities, const physics::IReplicatedPoses* poses)
        : _entities(entities), _poses(poses) {}

    void EarlyUpdate(float deltaTime) override;
    /// Who returns leaves nothing to hit where it died.
    void OnPlayerEnable(const PlayerEnableSignal& signal) override { Place(signal.Player.EntityId); }

private:
    void Place(core::EntityId playerId);

    core::EntitiesContext& _entities;
    const physics::IReplicatedPoses* _poses; // absent where nothing is shown
};

} // namespace players
