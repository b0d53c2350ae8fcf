#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "game/online/NetworkHelper.h"
#include "physics/IPhysCreator.h"
#include "players/movement/PlayerRigidbody.h"
#include "players/registry/PlayerServices.h"
#include "players/signals/PlayerListeners.h"

// How players come to their bodies, and when these are in the world.

namespace players {

/// Makes a new player's physical object, by the template that the skin names.
class PlayerPhysObjectFiller final : public core::Implements<IPlayerFiller> {
public:
    explicit PlayerPhysObjectFiller(physics::IPhysCreator& creator) : _creator(creator) {}

    void OnAdded(const PlayerAddedSignal& signal) override;
    void OnRemoved(const PlayerRemovedSignal& signal) override;

private:
    physics::IPhysCreator& _creator;
};

namespace PlayerRigidbodyFactory {
/// The transform must carry a simulated capsule; from then on only the movement step pulls it down.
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

/// Puts the bodies of enabled players into the world, and takes those of the dead out once they lie on the ground. Who
/// is told of goes only where it is put, but can be touched and stands on places as everybody does.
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
    /// Whether the body has landed, or is gone.
    bool DisableFallenBody(core::EntityId playerId);

    core::EntitiesContext& _entities;
    IPlayerRigidbodyController& _controller;
    const game::INetworkHelper& _network;
    std::vector<core::EntityId> _falling; // dead, but not yet on the ground
};

} // namespace players
