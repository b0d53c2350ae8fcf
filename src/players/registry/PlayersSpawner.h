/*
 * Splits joining a match between a factory, which creates a participant's records, and a spawner,
 * which calls the factory and then sets position and view. Both work on stores and services they
 * hold by reference, so these have to outlive them. The factory also reports the local player's
 * ids, if it was given a setter.
 */
#pragma once

#include "core/ids/IdGenerator.h"
#include "players/movement/PlayerRigidbody.h"
#include "players/registry/PlayerServices.h"
#include "players/respawn/Respawn.h"

namespace players {

/// Registers participants as entities of the match.
class PlayerFactory final : public core::Implements<IPlayerFactory> {
public:
    // The setter may be null, in which case local players are registered like the others and
    // nobody is told their ids.
    PlayerFactory(IPlayersDatabase& players, IProfileDatabase& profiles, IPlayersManager& manager,
                  ILocalPlayerSetter* localPlayer)
        : _players(players), _profiles(profiles), _manager(manager), _localPlayer(localPlayer) {}

    void Create(core::EntityId entityId, const PlayerInfo& info) override;
    /// Does nothing. Players are removed through IPlayersManager.
    void Destroy(core::EntityId) override {}

private:
    IPlayersDatabase& _players;
    IProfileDatabase& _profiles;
    // Called once both records are stored; it fires the signal that lets fillers add further
    // components.
    IPlayersManager& _manager;
    ILocalPlayerSetter* _localPlayer;
};

/// Adds participants to the match and places them on the map.
class PlayersSpawner final : public core::Implements<IPlayersSpawner> {
public:
    PlayersSpawner(IPlayerFactory& factory, core::EntitiesContext& entities, core::IIdGenerator& ids,
                   ISpawnPointsTeamProvider& spawnPoints, IPlayerRigidbodyController& bodies)
        : _factory(factory), _entities(entities), _ids(ids), _spawnPoints(spawnPoints), _bodies(bodies) {}

    // Returns copies of the point's position and rotation, so the result doesn't depend on the
    // point's lifetime. Asking again may give a different point.
    std::pair<core::Vector3, core::Quaternion> GetNextSpawnPoint(EPlayerTeam team) override;
    core::EntityId Spawn(const PlayerInfo& info, const core::Vector3& position,
                         const core::Quaternion& rotation) override;
    void Spawn(core::EntityId entityId, const PlayerInfo& info, const core::Vector3& position,
               const core::Quaternion& rotation) override;
    bool IsPlayerSpawned(const PlayerInfo& info) const override;
    // Only forwards to the factory. PlayerFactory ignores the call, so with it the player stays in
    // the match until IPlayersManager::Remove is called.
    void Destroy(core::EntityId entityId) override { _factory.Destroy(entityId); }
    /// Also makes the player look straight ahead, in the direction of the rotation.
    void PlacePlayerToPosition(core::EntityId playerId, const core::Vector3& position,
                               const core::Quaternion& rotation) override;

private:
    IPlayerFactory& _factory;
    core::EntitiesContext& _entities;
    core::IIdGenerator& _ids;
    ISpawnPointsTeamProvider& _spawnPoints;
    IPlayerRigidbodyController& _bodies;
};

} // namespace players
