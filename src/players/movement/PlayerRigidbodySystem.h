/*
 * Update stores the ground distance and normal in the component, and Step reads them, so steps
 * that run between two frames share one measurement. Bodies simulated elsewhere are never stepped;
 * Update only derives their ground status from replicated values.
 */
#pragma once

#include "core/container/Implements.h"
#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "game/online/NetworkHelper.h"
#include "physics/queries/IPhysAPI.h"
#include "players/movement/PlayerRigidbody.h"

namespace players {

/// Moves players' bodies. Each frame, it measures their distance to the ground; each physics step, it turns requested
/// movement into impulses and limits the speed.
class PlayerRigidbodySystem final : public core::Implements<core::IFixedUpdatable, core::IUpdatable> {
public:
    PlayerRigidbodySystem(core::EntitiesContext& entities, physics::IPhysAPI& physics,
                          const RigidbodyPlayerControllerSettings& settings,
                          const IPlayerRigidbodyController& controller, const game::INetworkHelper& network)
        : _entities(entities), _physics(physics), _settings(settings), _controller(controller), _network(network) {}

    void Update(float deltaTime) override;
    void FixedUpdate(float deltaTime) override;

private:
    // The ground status comes first because the later stages depend on it. LimitVelocity follows
    // the impulses, so that it caps their sum.
    void Step(PlayerRigidbody& body, float deltaTime) const;
    void CheckGroundStatus(PlayerRigidbody& body, const core::Vector3& velocity) const;
    void Push(PlayerRigidbody& body, float deltaTime) const;
    void Lift(PlayerRigidbody& body, float deltaTime) const;
    // Clears the vertical speed first, so that a jump is equally strong whether the player was
    // rising or sinking.
    static void Jump(PlayerRigidbody& body);
    void OnGround(PlayerRigidbody& body, bool isMoving) const;
    void InAir(PlayerRigidbody& body) const;
    // Pulls with twice the Gravity setting: 9.8 accelerates a body by 19.6, whatever its mass.
    void Fall(PlayerRigidbody& body) const;
    void LimitVelocity(PlayerRigidbody& body) const;

    core::EntitiesContext& _entities;
    physics::IPhysAPI& _physics;
    const RigidbodyPlayerControllerSettings& _settings;
    const IPlayerRigidbodyController& _controller;
    const game::INetworkHelper& _network;
};

} // namespace players
