#pragma once

#include "players/registry/PlayerInfo.h"
#include "players/signals/PlayerSignals.h"

#include <functional>
#include <span>
#include <utility>

namespace players {

/// The joining records of the match, in the order they were added.
class IPlayersInfoDatabase {
public:
    virtual ~IPlayersInfoDatabase() = default;
    virtual std::vector<PlayerInfo> Values() const = 0;
    /// The player's record; for an unknown id, one with the id -1.
    virtual PlayerInfo Get(core::PlayerId id) const = 0;
    /// Keeps the first record of an id.
    virtual void Add(core::PlayerId id, const PlayerInfo& info) = 0;
    virtual void AddRange(std::span<const PlayerInfo> infos) = 0;
    /// Replaces a registered record; an unknown id is an error.
    virtual void Set(core::PlayerId id, const PlayerInfo& info) = 0;
};

class IPlayerFactory {
public:
    virtual ~IPlayerFactory() = default;
    virtual void Create(core::EntityId entityId, const PlayerInfo& info) = 0;
    virtual void Destroy(core::EntityId entityId) = 0;
};

/// Announces who comes, plays, pauses and leaves.
class IPlayersManager {
public:
    virtual ~IPlayersManager() = default;
    /// Adds a player, who is enabled by the next frame.
    virtual void Add(core::EntityId entityId) = 0;
    /// Enables those who were added, without waiting for the next update.
    virtual void EnableAddedPlayers() = 0;
    virtual void Enable(core::EntityId entityId) = 0;
    virtual void Disable(core::EntityId entityId) = 0;
    virtual void Remove(core::EntityId entityId) = 0;
};

/// Gives a new player one of its components. Fillers run in binding order.
class IPlayerFiller {
public:
    virtual ~IPlayerFiller() = default;
    virtual void OnAdded(const PlayerAddedSignal& signal) = 0;
    virtual void OnRemoved(const PlayerRemovedSignal& signal) = 0;
};

/// Learns which player is the device's own.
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
