/*
 * Deals out the map's bomb spawn points and picks the flag's place among them. OnSceneLoaded fills
 * and shuffles the list, and GetNext deals from it and records each point in _bombs. GetRandom
 * makes a new draw on each call, from the recorded points or, if there are none, from the whole
 * list.
 */
#include "match/modes/GunfightPlaces.h"

namespace match {

void GunfightSpawnPointsBombFlagProvider::OnSceneLoaded(game::EGameMode) {
    const auto map = _map.GetContextConfigData();
    std::vector<game::SpawnPointInfo> points;
    for (const game::BombSpawnPointData& point : map ? map->BombSpawnPoints : std::vector<game::BombSpawnPointData>()) {
        points.push_back(point.SpawnPointInfo);
        // The first marked point in the map's order wins; later marks are ignored.
        if (point.FlagForGunfightCaptureMode && !_forCaptureMode) {
            _forCaptureMode = point.SpawnPointInfo;
        }
    }
    _points.Set(std::move(points));
    _points.Shuffle();
}

const game::ISpawnPointInfo* GunfightSpawnPointsBombFlagProvider::GetNext() {
    if (_points.Count() == 0) {
        return nullptr;
    }
    const game::SpawnPointInfo& point = _points.GetNextAround();
    _bombs.Add(point);
    return &point;
}

const game::ISpawnPointInfo* GunfightSpawnPointsBombFlagProvider::GetRandom() {
    const inventory::SpawnPointCollection& points = _bombs.Count() > 0 ? _bombs : _points;
    return points.Count() > 0 ? &points.GetRandom() : nullptr;
}

} // namespace match
