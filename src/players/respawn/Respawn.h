#pragma once

#include "core/math/Vectors.h"
#include "players/registry/Players.h"

namespace players {

/// A point of the map where something appears.
class ISpawnPointInfo {
public:
    virtual ~ISpawnPointInfo() = default;
    virtual core::Vector3 Position() const = 0;
    virtual core::Quaternion Rotation() const = 0;
    virtual core::Vector3 Forward() const = 0;
    virtual core::Vector3 LocalScale() const = 0;
};

class ISpawnPointsTeamProvider {
public:
    virtual ~ISpawnPointsTeamProvider() = default;
    virtual bool ShufflePoints() const = 0;
    virtual void SetShufflePoints(bool shuffle) = 0;
    /// Every call moves on to another point.
    virtual const ISpawnPointInfo& GetNextSpawnPoints(EPlayerTeam playerTeam) = 0;
};

class IPlayerRespawner {
public:
    virtual ~IPlayerRespawner() = default;
    /// Begins the wait of a dead player.
    virtual void StartRespawn(core::EntityId playerId) = 0;
    /// Brings the player back at once.
    virtual void Respawn(core::EntityId playerId) = 0;
};

} // namespace players
