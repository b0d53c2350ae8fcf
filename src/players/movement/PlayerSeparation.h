#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "game/online/NetworkHelper.h"
#include "physics/PhysRigidbodyObject.h"
#include "players/signals/PlayerListeners.h"

namespace players {

/// How players of several devices get past each other: nobody is an obstacle, but who stands in somebody else is pushed
/// aside. Each device sees the others where they were a moment ago. As hard as a wall, they would hold one up, or lift
/// one on their heads, where the server lets one pass; this way both agree nearly.
class PlayerSeparation final : public core::Implements<IPlayerEnableListener, core::IFixedUpdatable> {
public:
    PlayerSeparation(core::EntitiesContext& entities, const game::INetworkHelper& network)
        : _entities(entities), _network(network) {}

    void OnPlayerEnable(const PlayerEnableSignal& signal) override;
    void FixedUpdate(float deltaTime) override;

private:
    core::EntitiesContext& _entities;
    const game::INetworkHelper& _network;
    std::vector<std::pair<core::EntityId, physics::PhysRigidbodyObject*>> _bodies; // in this step
};

} // namespace players
