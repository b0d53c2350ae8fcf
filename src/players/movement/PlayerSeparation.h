#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "game/online/NetworkHelper.h"
#include "physics/PhysRigidbodyObject.h"
#include "players/signals/PlayerListeners.h"

namespace players {

/// Separates overlapping players in online matches. Players don't collide there, but push each other aside gently. Each
/// device sees the others where they were a moment ago: if they were solid, they would block or lift a player on one
/// device, but not on the server. A gentle push gives nearly the same result on both.
class PlayerSeparation final : public core::Implements<IPlayerEnableListener, core::IFixedUpdatable> {
public:
    PlayerSeparation(core::EntitiesContext& entities, const game::INetworkHelper& network)
        : _entities(entities), _network(network) {}

    void OnPlayerEnable(const PlayerEnableSignal& signal) override;
    void FixedUpdate(float deltaTime) override;

private:
    core::EntitiesContext& _entities;
    const game::INetworkHelper& _network;
    std::vector<std::pair<core::EntityId, physics::PhysRigidbodyObject*>> _bodies; // enabled bodies in the current step
};

} // namespace players
