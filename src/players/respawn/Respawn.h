#pragma once

#include "core/config/GameSceneConfigData.h"
#include "players/registry/Players.h"

namespace players {

using core::ISpawnPointInfo;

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
