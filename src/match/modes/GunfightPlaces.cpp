#include "match/modes/GunfightPlaces.h"

namespace match {

void GunfightSpawnPointsBombFlagProvider::OnSceneLoaded(core::EGameMode) {
    const auto map = _map.GetContextConfigData();
    std::vector<core::SpawnPointInfo> points;
    for (const core::BombSpawnPointData& point : map ? map->BombSpawnPoints : std::vector<core::BombSpawnPointData>()) {
        points.push_back(point.SpawnPointInfo);
        if (point.FlagForGunfightCaptureMode && !_forCaptureMode) {
            _forCaptureMode = point.SpawnPointInfo;
        }
    }
    _points.Set(std::move(points));
    _points.Shuffle();
}

const core::ISpawnPointInfo* GunfightSpawnPointsBombFlagProvider::GetNext() {
    if (_points.Count() == 0) {
        return nullptr;
    }
    const core::SpawnPointInfo& point = _points.GetNextAround();
    _bombs.Add(point);
    return &point;
}

const core::ISpawnPointInfo* GunfightSpawnPointsBombFlagProvider::GetRandom() {
    const inventory::SpawnPointCollection& points = _bombs.Count() > 0 ? _bombs : _points;
    return points.Count() > 0 ? &points.GetRandom() : nullptr;
}

} // namespace match
