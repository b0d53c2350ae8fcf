#include "inventory/SpawnPointProviders.h"

#include "core/Errors.h"
#include "core/text/Format.h"

namespace inventory {

using game::GameSceneConfigData;
using game::SpawnPointInfo;

SpawnPointCollection& ShuffledMapPoints::Get() {
    if (!_points) {
        const auto map = _map.GetContextConfigData();
        _points.emplace(_random, map ? _choice(*map) : std::vector<SpawnPointInfo>());
        _points->Shuffle();
    }
    return *_points;
}

SpawnPointProviderPlayerController::SpawnPointProviderPlayerController(const game::IGameSceneConfigDataContext& map,
                                                                       core::IBotRandomProvider& random)
    : _points(map, random, [](const GameSceneConfigData& config) {
          std::vector<SpawnPointInfo> points = config.PlayerSpawnPoints;
          points.insert(points.end(), config.InterestSpawnPoints.begin(), config.InterestSpawnPoints.end());
          return points;
      }) {}

std::vector<SpawnPointInfo> SpawnPointProviderPlayerController::GetRandomFreePoints(size_t count) {
    const std::vector<SpawnPointInfo>& all = _points.Get().Items();
    if (all.size() < count) {
        throw core::InvalidOperationError(core::Format("Impossible to take {0} spawn points.", count));
    }
    return {all.begin(), all.begin() + static_cast<ptrdiff_t>(count)};
}

SpawnPointProviderItemBoxController::SpawnPointProviderItemBoxController(const game::IGameSceneConfigDataContext& map,
                                                                         core::IBotRandomProvider& random)
    : _points(map, random, [](const GameSceneConfigData& config) {
          std::vector<SpawnPointInfo> points;
          for (const game::ItemLootPointData& point : config.ItemLootPointDatas) {
              points.emplace_back(point.Position);
          }
          return points;
      }) {}

std::vector<SpawnPointInfo> SpawnPointProviderItemBoxController::GetRandomFreePoints(size_t count) {
    std::vector<SpawnPointInfo> points;
    while (points.size() < count) {
        points.push_back(GetRandomFreePoint());
    }
    return points;
}

} // namespace inventory
