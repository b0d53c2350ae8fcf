#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/random/RandomProvider.h"
#include "inventory/ItemTables.h"
#include "inventory/PointsOfInterest.h"
#include "match/CommonSettings.h"
#include "match/GameplaySignals.h"
#include "players/respawn/Respawn.h"

#include <map>

// Where players and loot appear. The points are those of the match's map.

namespace players {

/// The points of each team, made when a team first asks.
class TeamSpawnPoints {
public:
    TeamSpawnPoints(const game::IGameSceneConfigDataContext& map, core::INonSyncRandomProvider& random)
        : _map(map), _random(random) {}

    bool ShufflePoints = true; // read when a team's points are made

    /// A team without points of its own shares those that belong to no team.
    inventory::SpawnPointCollection& Of(EPlayerTeam team);

private:
    const game::IGameSceneConfigDataContext& _map;
    core::INonSyncRandomProvider& _random;
    std::map<EPlayerTeam, inventory::SpawnPointCollection> _collections; // whose points stay where they are
};

/// The points of a team one after another.
class SpawnPointsTeamProvider final : public core::Implements<ISpawnPointsTeamProvider> {
public:
    SpawnPointsTeamProvider(const game::IGameSceneConfigDataContext& map, core::INonSyncRandomProvider& random)
        : _points(map, random) {}

    bool ShufflePoints() const override { return _points.ShufflePoints; }
    void SetShufflePoints(bool shuffle) override { _points.ShufflePoints = shuffle; }
    const ISpawnPointInfo& GetNextSpawnPoints(EPlayerTeam playerTeam) override {
        return _points.Of(playerTeam).GetNextAround();
    }

private:
    TeamSpawnPoints _points;
};

/// Lets each match decide anew which team starts from which side; all participants decide alike.
class ShuffleTeamSpawnPointsDecorator final : public core::Implements<ISpawnPointsTeamProvider> {
public:
    ShuffleTeamSpawnPointsDecorator(ISpawnPointsTeamProvider& decorated, const match::ICommonSettingsHelper& settings,
                                    core::IRandomProvider& random);

    bool ShufflePoints() const override { return _decorated.ShufflePoints(); }
    void SetShufflePoints(bool shuffle) override { _decorated.SetShufflePoints(shuffle); }
    /// A team that does not play, as a tester's, starts from its own side.
    const ISpawnPointInfo& GetNextSpawnPoints(EPlayerTeam playerTeam) override {
        const EPlayerTeam* side = _shuffleTable.Find(playerTeam);
        return _decorated.GetNextSpawnPoints(side ? *side : playerTeam);
    }

private:
    ISpawnPointsTeamProvider& _decorated;
    core::Dictionary<EPlayerTeam, EPlayerTeam> _shuffleTable;
};

/// Once the match runs, players appear far from everybody else.
class SoloDeathmatchSpawnPointsProvider final
    : public core::Implements<ISpawnPointsTeamProvider, match::IGameStartListener> {
public:
    SoloDeathmatchSpawnPointsProvider(const game::IGameSceneConfigDataContext& map,
                                      core::INonSyncRandomProvider& random, core::EntitiesContext& entities)
        : _points(map, random), _entities(entities) {}

    bool ShufflePoints() const override { return _points.ShufflePoints; }
    void SetShufflePoints(bool shuffle) override { _points.ShufflePoints = shuffle; }
    const ISpawnPointInfo& GetNextSpawnPoints(EPlayerTeam playerTeam) override;
    void OnGameStart(const match::GameStartSignal&) override { _gameStarted = true; }

private:
    void Measure(const ISpawnPointInfo& point);

    TeamSpawnPoints _points;
    core::EntitiesContext& _entities;
    core::Dictionary<const ISpawnPointInfo*, float> _distances; // to the nearest player, as last measured
    bool _gameStarted = false;
};

class SpawnPointsLootProvider final : public core::Implements<ISpawnPointsLootProvider> {
public:
    SpawnPointsLootProvider(const game::IGameSceneConfigDataContext& map,
                            const inventory::IWeaponItemsDatabase& weapons, core::INonSyncRandomProvider& random)
        : _map(map), _weapons(weapons), _random(random) {}

    std::vector<ItemLootPointModel> GetRandomPoints() override;

    /// The item whose share of the chances' sum holds the roll; null when none does.
    static const game::ItemId* Pick(const std::vector<game::ItemSpawnChance>& chances, float roll);

private:
    const game::IGameSceneConfigDataContext& _map;
    const inventory::IWeaponItemsDatabase& _weapons;
    core::INonSyncRandomProvider& _random;
};

class SpawnPointsPlayersProvider final : public core::Implements<ISpawnPointsPlayersProvider> {
public:
    explicit SpawnPointsPlayersProvider(const game::IGameSceneConfigDataContext& map)
        : _points(map, &game::GameSceneConfigData::PlayerSpawnPoints) {}

    const ISpawnPointInfo& GetNext() override {
        const ISpawnPointInfo* point = _points.GetNext();
        return point ? *point : _withoutMap;
    }

private:
    inventory::SequentialMapPoints _points;
    const game::SpawnPointInfo _withoutMap;
};

} // namespace players
