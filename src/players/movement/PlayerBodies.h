#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "game/online/NetworkHelper.h"
#include "physics/IPhysCreator.h"
#include "players/movement/PlayerRigidbody.h"
#include "players/registry/PlayerServices.h"
#include "players/signals/PlayerListeners.h"

// Creates players' physics bodies, enables them when the players spawn, and disables them once dead players have
// landed.

namespace players {

/// Creates a new player's physics object from the template named by the skin.
class PlayerPhysObjectFiller final : public core::Implements<IPlayerFiller> {
public:
    explicit PlayerPhysObjectFiller(physics::IPhysCreator& creator) : _creator(creator) {}

    void OnAdded(const PlayerAddedSignal& signal) override;
    void OnRemoved(const PlayerRemovedSignal& signal) override;

private:
    physics::IPhysCreator& _creator;
};

namespace PlayerRigidbodyFactory {
/// Throws if the transform has no simulated capsule. Turns off the body's normal gravity, because PlayerRigidbodySystem
/// applies its own.
std::shared_ptr<PlayerRigidbody> CreatePlayerRigidbody(const physics::PhysTransform& transform,
                                                       const RigidbodyPlayerControllerSettings& settings);
} // namespace PlayerRigidbodyFactory

class PlayerRigidbodyFiller final : public core::Implements<IPlayerFiller> {
public:
    PlayerRigidbodyFiller(core::EntitiesContext& entities, const RigidbodyPlayerControllerSettings& settings)
        : _entities(entities), _settings(settings) {}

    void OnAdded(const PlayerAddedSignal& signal) override;
    void OnRemoved(const PlayerRemovedSignal& signal) override;

private:
    core::EntitiesContext& _entities;
    const RigidbodyPlayerControllerSettings& _settings;
};

/// Enables players' bodies when they spawn, and disables the bodies of dead players once they have landed. Replicated
/// bodies are kinematic: they only move where the server puts them, but can still be touched and trigger objectives.
class PlayerRigidbodyListener final
    : public core::Implements<IPlayerEnableListener, IPlayerDeadListener, core::IUpdatable> {
public:
    PlayerRigidbodyListener(core::EntitiesContext& entities, IPlayerRigidbodyController& controller,
                            const game::INetworkHelper& network)
        : _entities(entities), _controller(controller), _network(network) {}

    void OnPlayerEnable(const PlayerEnableSignal& signal) override;
    void OnPlayerDead(const PlayerDeadSignal& signal) override;
    void Update(float deltaTime) override;

private:
    /// Disables the body if it has landed. Returns whether it has landed or no longer exists.
    bool DisableFallenBody(core::EntityId playerId);

    core::EntitiesContext& _entities;
    IPlayerRigidbodyController& _controller;
    const game::INetworkHelper& _network;
    std::vector<core::EntityId> _falling; // dead players who are still in the air
};

} // namespace players
