/*
 * Deals out shuffled bomb spawn points and picks the flag's place among those used. OnSceneLoaded
 * must run first, as it fills the list and draws the number for the flag. GetNext records what it
 * hands out, and this record decides what GetRandom chooses from.
 */
#include "match/modes/GunfightSpawnPoints.h"

namespace match {

void GunfightSpawnPointsBombFlagProvider::OnSceneLoaded(game::EGameMode) {
    const auto map = _map.GetContextConfigData();
    std::vector<game::SpawnPointInfo> points;
    for (const game::BombSpawnPointData& point : map ? map->BombSpawnPoints : std::vector<game::BombSpawnPointData>()) {
        points.push_back(point.SpawnPointInfo);
        if (point.FlagForGunfightCaptureMode && !_forCaptureMode) {
            _forCaptureMode = point.SpawnPointInfo;
        }
    }
    _points.Set(std::move(points));
    _points.Shuffle();
    _flag = static_cast<size_t>(_random.Next(INT32_MAX));
}

const game::ISpawnPointInfo* GunfightSpawnPointsBombFlagProvider::GetNext() {
    if (_points.Count() == 0) {
        return nullptr;
    }
    const game::SpawnPointInfo& point = _points.GetNextAround();
    _bombs.push_back(point);
    return &point;
}

const game::ISpawnPointInfo* GunfightSpawnPointsBombFlagProvider::GetRandom() {
    const std::vector<game::SpawnPointInfo>& points = _bombs.empty() ? _points.Items() : _bombs;
    // The number is fixed at loading, so repeated calls agree while the count of places stays the
    // same: with _flag 17 and 5 bombs, the index is 2.
    return points.empty() ? nullptr : &points[_flag % points.size()];
}

} // namespace match
