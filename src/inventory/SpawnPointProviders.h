#pragma once

#include "inventory/PointsCollection.h"

#include <optional>

// Destinations for bots that land from the air. Their order is random, but stays the same for the whole match.

namespace inventory {

/// A selection of the map's points in random order, created when first needed.
class ShuffledMapPoints {
public:
    using Choice = std::vector<game::SpawnPointInfo> (*)(const game::GameSceneConfigData& map);

    ShuffledMapPoints(const game::IGameSceneConfigDataContext& map, core::IRandomProvider& random, Choice choice)
        : _map(map), _random(random), _choice(choice) {}

    SpawnPointCollection& Get();

private:
    const game::IGameSceneConfigDataContext& _map;
    core::IRandomProvider& _random;
    Choice _choice;
    std::optional<SpawnPointCollection> _points;
};

/// Spawn points and points of interest. Repeated requests return the same points.
class SpawnPointProviderPlayerController final {
public:
    SpawnPointProviderPlayerController(const game::IGameSceneConfigDataContext& map, core::IBotRandomProvider& random);

    size_t Count() { return _points.Get().Count(); }
    /// Returns the first point in the random order; throws if there is none.
    game::SpawnPointInfo GetRandomFreePoint() { return GetRandomFreePoints(1).front(); }
    /// Returns `count` different points; throws if there aren't enough.
    std::vector<game::SpawnPointInfo> GetRandomFreePoints(size_t count);

private:
    ShuffledMapPoints _points;
};

/// The places where loot spawns, used in turn.
class SpawnPointProviderItemBoxController final {
public:
    SpawnPointProviderItemBoxController(const game::IGameSceneConfigDataContext& map, core::IBotRandomProvider& random);

    const std::vector<game::SpawnPointInfo>& GetAllPoints() { return _points.Get().Items(); }
    /// Returns the next point. There must be at least one.
    game::SpawnPointInfo GetRandomFreePoint() { return _points.Get().GetNextAround(); }
    std::vector<game::SpawnPointInfo> GetRandomFreePoints(size_t count);

private:
    ShuffledMapPoints _points;
};

} // namespace inventory
