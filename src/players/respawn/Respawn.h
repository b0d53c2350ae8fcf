#pragma once

#include "game/scenes/GameSceneConfigData.h"
#include "players/registry/Players.h"

namespace players {

using game::ISpawnPointInfo;

class ISpawnPointsTeamProvider {
public:
    virtual ~ISpawnPointsTeamProvider() = default;
    virtual bool ShufflePoints() const = 0;
    virtual void SetShufflePoints(bool shuffle) = 0;
    /// Every call moves on to another point.
    virtual const ISpawnPointInfo& GetNextSpawnPoints(EPlayerTeam playerTeam) = 0;
};

/// An item to place on the map.
struct ItemLootPointModel {
    game::ItemId ItemId;
    core::Vector3 Position;
};

class ISpawnPointsLootProvider {
public:
    virtual ~ISpawnPointsLootProvider() = default;
    /// One item for each loot point of the map, by the chances of the point.
    virtual std::vector<ItemLootPointModel> GetRandomPoints() = 0;
};

class ISpawnPointsPlayersProvider {
public:
    virtual ~ISpawnPointsPlayersProvider() = default;
    /// The next of the map's points for players without a team.
    virtual const ISpawnPointInfo& GetNext() = 0;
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
