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
    /// Returns the point for the team's next spawn.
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
    /// Picks an item for each loot point of the map, according to the chances defined there. Some points may stay
    /// empty.
    virtual std::vector<ItemLootPointModel> GetRandomPoints() = 0;
};

class ISpawnPointsPlayersProvider {
public:
    virtual ~ISpawnPointsPlayersProvider() = default;
    /// Returns the next of the map's spawn points for players without a team.
    virtual const ISpawnPointInfo& GetNext() = 0;
};

class IPlayerRespawner {
public:
    virtual ~IPlayerRespawner() = default;
    /// Starts a dead player's respawn delay.
    virtual void StartRespawn(core::EntityId playerId) = 0;
    /// Respawns the player at once.
    virtual void Respawn(core::EntityId playerId) = 0;
};

} // namespace players
