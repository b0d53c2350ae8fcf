#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/random/RandomProvider.h"
#include "inventory/ItemTables.h"
#include "inventory/PointsOfInterest.h"
#include "match/CommonSettings.h"
#include "match/GameplaySignals.h"
#include "players/respawn/Respawn.h"

#include <map>

// Spawn points for players and loot on the match's map.

namespace players {

/// The spawn points of each team, created when first needed.
class TeamSpawnPoints {
public:
    TeamSpawnPoints(const game::IGameSceneConfigDataContext& map, core::INonSyncRandomProvider& random)
        : _map(map), _random(random) {}

    bool ShufflePoints = true; // applies to teams whose points are created afterwards

    /// Returns a team's points. A team without points of its own uses those for players without a team.
    inventory::SpawnPointCollection& Of(EPlayerTeam team);

private:
    const game::IGameSceneConfigDataContext& _map;
    core::INonSyncRandomProvider& _random;
    // A std::map, because callers keep references to the points.
    std::map<EPlayerTeam, inventory::SpawnPointCollection> _collections;
};

/// Provides a team's spawn points, one after another.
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

/// Assigns the teams to random starting sides in each match. All participants get the same result.
class ShuffleTeamSpawnPointsDecorator final : public core::Implements<ISpawnPointsTeamProvider> {
public:
    ShuffleTeamSpawnPointsDecorator(ISpawnPointsTeamProvider& decorated, const match::ICommonSettingsHelper& settings,
                                    core::IRandomProvider& random);

    bool ShufflePoints() const override { return _decorated.ShufflePoints(); }
    void SetShufflePoints(bool shuffle) override { _decorated.SetShufflePoints(shuffle); }
    /// Teams that don't take part in the match, e.g. teams used for debugging, aren't reassigned, and start on their
    /// original side.
    const ISpawnPointInfo& GetNextSpawnPoints(EPlayerTeam playerTeam) override {
        const EPlayerTeam* side = _shuffleTable.Find(playerTeam);
        return _decorated.GetNextSpawnPoints(side ? *side : playerTeam);
    }

private:
    ISpawnPointsTeamProvider& _decorated;
    core::Dictionary<EPlayerTeam, EPlayerTeam> _shuffleTable;
};

/// Before the match starts, provides the spawn points one after another; from then on, the one whose nearest player is
/// farthest away.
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
    core::Dictionary<const ISpawnPointInfo*, float> _distances; // to the nearest player, when last measured
    bool _gameStarted = false;
};

class SpawnPointsLootProvider final : public core::Implements<ISpawnPointsLootProvider> {
public:
    SpawnPointsLootProvider(const game::IGameSceneConfigDataContext& map,
                            const inventory::IWeaponItemsDatabase& weapons, core::INonSyncRandomProvider& random)
        : _map(map), _weapons(weapons), _random(random) {}

    std::vector<ItemLootPointModel> GetRandomPoints() override;

    /// Picks an item according to the chances, which are in percent. `roll` is a random number from 0 to a hundredth of
    /// their sum. Returns null if no item matches.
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
        return point ? *point : _fallback;
    }

private:
    inventory::SequentialMapPoints _points;
    const game::SpawnPointInfo _fallback;
};

} // namespace players
