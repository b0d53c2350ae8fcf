#pragma once

#include "players/registry/PlayerInfo.h"
#include "players/signals/PlayerSignals.h"

#include <functional>
#include <span>
#include <utility>

namespace players {

/// The data of all participants, in the order they were added.
class IPlayersInfoDatabase {
public:
    virtual ~IPlayersInfoDatabase() = default;
    virtual std::vector<PlayerInfo> Values() const = 0;
    /// Returns the player's record, or one with the id -1 if the player is unknown.
    virtual PlayerInfo Get(core::PlayerId id) const = 0;
    /// Does nothing if the id already has a record.
    virtual void Add(core::PlayerId id, const PlayerInfo& info) = 0;
    virtual void AddRange(std::span<const PlayerInfo> infos) = 0;
    /// Replaces an existing record; throws if the id is unknown.
    virtual void Set(core::PlayerId id, const PlayerInfo& info) = 0;
};

class IPlayerFactory {
public:
    virtual ~IPlayerFactory() = default;
    virtual void Create(core::EntityId entityId, const PlayerInfo& info) = 0;
    virtual void Destroy(core::EntityId entityId) = 0;
};

/// Adds, enables, disables and removes players, and notifies listeners.
class IPlayersManager {
public:
    virtual ~IPlayersManager() = default;
    /// Adds a player, who is enabled in the next update.
    virtual void Add(core::EntityId entityId) = 0;
    /// Enables players who were added, without waiting for the next update.
    virtual void EnableAddedPlayers() = 0;
    virtual void Enable(core::EntityId entityId) = 0;
    virtual void Disable(core::EntityId entityId) = 0;
    virtual void Remove(core::EntityId entityId) = 0;
};

/// Adds a component to each new player, and removes it when the player is removed. Fillers run in binding order.
class IPlayerFiller {
public:
    virtual ~IPlayerFiller() = default;
    virtual void OnAdded(const PlayerAddedSignal& signal) = 0;
    virtual void OnRemoved(const PlayerRemovedSignal& signal) = 0;
};

/// Receives the ids of the player controlled on this device.
class ILocalPlayerSetter {
public:
    virtual ~ILocalPlayerSetter() = default;
    virtual void SetLocal(core::PlayerId playerId, core::EntityId entityId) = 0;
};

class IPlayersSpawner {
public:
    virtual ~IPlayersSpawner() = default;
    virtual std::pair<core::Vector3, core::Quaternion> GetNextSpawnPoint(EPlayerTeam team) = 0;
    virtual core::EntityId Spawn(const PlayerInfo& info, const core::Vector3& position,
                                 const core::Quaternion& rotation) = 0;
    /// Spawns a player with an entity id chosen by the caller.
    virtual void Spawn(core::EntityId entityId, const PlayerInfo& info, const core::Vector3& position,
                       const core::Quaternion& rotation) = 0;
    virtual bool IsPlayerSpawned(const PlayerInfo& info) const = 0;
    virtual void Destroy(core::EntityId entityId) = 0;
    virtual void PlacePlayerToPosition(core::EntityId playerId, const core::Vector3& position,
                                       const core::Quaternion& rotation) = 0;
};

} // namespace players
