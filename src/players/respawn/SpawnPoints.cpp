/*
 * Chooses where players and loot appear on the current map. Spawn points are grouped into one
 * collection per team, built on first use and then kept; the team providers draw from these or
 * redirect one team to another's points. In a solo deathmatch that has started, the choice depends
 * on how far each point is from the enabled players. Loot is drawn separately for each loot point,
 * with the chances listed there as weights.
 */
#include "players/respawn/SpawnPoints.h"

#include "core/collections/Collections.h"
#include "physics/PhysTransform.h"
#include "players/registry/Players.h"

namespace players {

inventory::SpawnPointCollection& TeamSpawnPoints::Of(EPlayerTeam team) {
    const auto known = _collections.find(team);
    if (known != _collections.end()) {
        return known->second;
    }
    const auto map = _map.GetContextConfigData();
    if (!map) {
        throw core::InvalidOperationError("Cannot spawn players before the map is loaded.");
    }
    const auto* points = map->TeamSpawnPoints.Find(team);
    // A team without points of its own falls back to the map's general player points, so a gap in
    // the map data is logged but doesn't stop the match. Only a map that lacks both makes this
    // throw.
    if (!points || points->empty()) {
        core::Logger::LogError("The map {0} has no spawn points for the team {1}.", map->Id, team);
        points = &map->PlayerSpawnPoints;
    }
    if (points->empty()) {
        throw core::InvalidOperationError(core::Format("The map {0} has no spawn points for players.", map->Id));
    }
    auto& collection = _collections.emplace(team, inventory::SpawnPointCollection(_random, *points)).first->second;
    // Read only when the collection is created, so changing the setting later doesn't affect teams
    // that already have one.
    if (ShufflePoints) {
        collection.Shuffle();
    }
    return collection;
}

ShuffleTeamSpawnPointsDecorator::ShuffleTeamSpawnPointsDecorator(ISpawnPointsTeamProvider& decorated,
                                                                 const match::ICommonSettingsHelper& settings,
                                                                 core::IRandomProvider& random)
    : _decorated(decorated) {
    const std::vector<EPlayerTeam>& teams = settings.CommonSettings().PlayersTeamSettings.Teams;
    const std::vector<EPlayerTeam> shuffled = core::Shuffled(teams, random);
    for (size_t i = 0; i < teams.size(); ++i) {
        // Pairs the teams one to one, so no two share a starting area. If A, B, C are shuffled to
        // B, C, A, the table maps B to A, C to B and A to C; a team can also map to itself.
        _shuffleTable.Add(shuffled[i], teams[i]);
    }
}

const ISpawnPointInfo& SoloDeathmatchSpawnPointsProvider::GetNextSpawnPoints(EPlayerTeam playerTeam) {
    inventory::SpawnPointCollection& points = _points.Of(playerTeam);
    if (!_gameStarted) {
        return points.GetNextAround();
    }
    for (const game::SpawnPointInfo& point : points.Items()) {
        Measure(point);
    }
    const ISpawnPointInfo* farthest = nullptr;
    // Lower than any distance, so even a point where a player is standing can be chosen. Of throws
    // rather than return a collection without points, so there is a candidate to dereference
    // below.
    float maxDistance = -1;
    for (const auto& [point, distance] : _distances) {
        // Of two points whose nearest players are 12 and 30 away, the second wins. On a tie, the
        // one met first is kept.
        if (distance > maxDistance) {
            farthest = point;
            maxDistance = distance;
        }
    }
    return *farthest;
}

void SoloDeathmatchSpawnPointsProvider::Measure(const ISpawnPointInfo& point) {
    float& nearest = _distances.GetOrAdd(&point);
    float best = 1000;
    for (auto [id, player] : _entities.All<Player>()) {
        const auto* transform = player.Enabled ? _entities.TryGet<physics::PhysTransform>(id) : nullptr;
        // Disabled players and those without a transform get the current best as their distance,
        // which fails the comparison below and so leaves them out.
        const float distance = transform ? transform->Position().distance(point.Position()) : best;
        if (distance < best) {
            nearest = best = distance;
        }
    }
}

std::vector<ItemLootPointModel> SpawnPointsLootProvider::GetRandomPoints() {
    std::vector<ItemLootPointModel> loot;
    const auto map = _map.GetContextConfigData();
    // Without a map there is simply no loot, whereas asking for a team's points throws.
    if (!map) {
        return loot;
    }
    for (const game::ItemLootPointData& point : map->ItemLootPointDatas) {
        float total = 0;
        for (const game::ItemSpawnChance& chance : point.ItemSpawnChances) {
            total += chance.Chance * 0.01f;
        }
        // Rolling up to the sum makes the chances relative, so they needn't add up to 100. Chances
        // of 30 and 50 give a total of 0.8, and the items are picked in a ratio of 3 to 5.
        const game::ItemId* item = Pick(point.ItemSpawnChances, _random.Next(0.0f, total));
        const inventory::WeaponItem* weapon = item ? _weapons.TryGet(*item) : nullptr;
        if (item && !weapon) {
            core::Logger::LogError("The loot {0} of the map {1} is not a weapon.", *item, map->Id);
        }
        // A disabled weapon leaves its point empty; no other item is drawn instead.
        if (weapon && weapon->IsEnabled) {
            loot.push_back({.ItemId = *item, .Position = point.Position});
        }
    }
    return loot;
}

// Lays the chances end to end and returns the item whose range holds the roll. With 30 and 50 the
// ranges are 0 to 0.3 and 0.3 to 0.8, so a roll of 0.5 gives the second item. The result points
// into the given list and is valid only as long as that is.
const game::ItemId* SpawnPointsLootProvider::Pick(const std::vector<game::ItemSpawnChance>& chances, float roll) {
    float from = 0;
    for (const game::ItemSpawnChance& chance : chances) {
        const float to = from + chance.Chance * 0.01f;
        // Both ends count, so a roll on a shared border goes to the earlier item, and one equal to
        // the total still finds the last.
        if (from <= roll && roll <= to) {
            return &chance.ItemId;
        }
        from = to;
    }
    // Reached when the point lists no items, for example.
    return nullptr;
}

} // namespace players
