#pragma once

#include "inventory/PointsCollection.h"

#include <optional>

// Places for those who come from above. Each match draws their order once.

namespace inventory {

/// Some of the points of the match's map, once it is there.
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

/// Where players appear or pass by. The same question has the same answer.
class SpawnPointProviderPlayerController final {
public:
    SpawnPointProviderPlayerController(const game::IGameSceneConfigDataContext& map, core::IBotRandomProvider& random);

    size_t Count() { return _points.Get().Count(); }
    /// Any point; there must be one.
    game::SpawnPointInfo GetRandomFreePoint() { return GetRandomFreePoints(1).front(); }
    /// Draws `count` points, all different. To ask for more than there are is an error.
    std::vector<game::SpawnPointInfo> GetRandomFreePoints(size_t count);

private:
    ShuffledMapPoints _points;
};

/// Where things lie, one place after another, round and round.
class SpawnPointProviderItemBoxController final {
public:
    SpawnPointProviderItemBoxController(const game::IGameSceneConfigDataContext& map, core::IBotRandomProvider& random);

    const std::vector<game::SpawnPointInfo>& GetAllPoints() { return _points.Get().Items(); }
    /// The next point; there must be one.
    game::SpawnPointInfo GetRandomFreePoint() { return _points.Get().GetNextAround(); }
    std::vector<game::SpawnPointInfo> GetRandomFreePoints(size_t count);

private:
    ShuffledMapPoints _points;
};

} // namespace inventory
