#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "physics/MotionSmoother.h"
#include "players/bodies/Body.h"
#include "players/signals/PlayerListeners.h"

// Hit boxes are children of a player's physics object, on a layer of their own.

namespace players {

/// Registers a new player's hit boxes. HitBoxesDriver moves them.
class BodyHitCollidersFiller final : public core::Implements<IPlayerAddedListener> {
public:
    explicit BodyHitCollidersFiller(core::EntitiesContext& entities) : _entities(entities) {}

    void OnPlayerAdded(const PlayerAddedSignal& signal) override;

private:
    core::EntitiesContext& _entities;
};

/// Disables the hit boxes of dead players, so that shots pass through them.
class PlayerCollidersController final : public core::Implements<IPlayerDeadListener, IPlayerEnableListener> {
public:
    explicit PlayerCollidersController(core::EntitiesContext& entities) : _entities(entities) {}

    void OnPlayerDead(const PlayerDeadSignal& signal) override { SetEnabled(signal.Player.EntityId, false); }
    void OnPlayerEnable(const PlayerEnableSignal& signal) override { SetEnabled(signal.Player.EntityId, true); }

private:
    void SetEnabled(core::EntityId playerId, bool isEnabled);

    core::EntitiesContext& _entities;
};

/// Moves the players' hit boxes to where the figures are displayed, so that shots hit what players see. The head
/// follows the animations: it pitches with the view direction, and leans when the player runs.
class HitBoxesDriver final : public core::Implements<core::IEarlyUpdatable, IPlayerEnableListener> {
public:
    HitBoxesDriver(core::EntitiesContext& entities, const physics::IReplicatedPoses* poses)
        : _entities(entities), _poses(poses) {}

    void EarlyUpdate(float deltaTime) override;
    /// Moves the hit boxes at once; otherwise a respawned player could still be hit at the place of death.
    void OnPlayerEnable(const PlayerEnableSignal& signal) override { Place(signal.Player.EntityId); }

private:
    void Place(core::EntityId playerId);

    core::EntitiesContext& _entities;
    const physics::IReplicatedPoses* _poses; // null unless replicated poses are displayed
};

} // namespace players
