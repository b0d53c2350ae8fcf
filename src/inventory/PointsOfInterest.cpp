#include "inventory/PointsOfInterest.h"

namespace inventory {

using game::EPlayerTeam;

const ISpawnPointInfo* SequentialMapPoints::GetNext() {
    const auto map = _map.GetContextConfigData();
    if (map != _current) {
        _current = map;
        _index = 0;
    }
    if (!_current || (_current.get()->*_kind).empty()) {
        return nullptr;
    }
    const std::vector<game::SpawnPointInfo>& points = _current.get()->*_kind;
    return &points[_index++ % points.size()];
}

PointsCollection<const ISpawnPointInfo*> SniperPointsOfInterestProvider::Of(EPlayerTeam team) const {
    std::vector<const ISpawnPointInfo*> points;
    const auto add = [&](EPlayerTeam owner) {
        const auto map = _map.GetContextConfigData();
        if (const auto* own = map ? map->SniperPoints.Find(owner) : nullptr) {
            for (const game::SpawnPointInfo& point : *own) {
                points.push_back(&point);
            }
        }
    };
    add(team);
    if (team != EPlayerTeam::None) {
        add(EPlayerTeam::None);
    }
    return {_random, std::move(points)};
}

const ISpawnPointInfo* SniperPointsOfInterestProvider::GetRandom(EPlayerTeam team) const {
    const auto points = Of(team);
    return points.Count() == 0 ? nullptr : points.GetRandom();
}

const ISpawnPointInfo* SniperPointsOfInterestProvider::GetNearest(EPlayerTeam team,
                                                                  const core::Vector3& position) const {
    const auto points = Of(team);
    if (points.Count() == 0) {
        return nullptr;
    }
    const ISpawnPointInfo* nearest = points.GetRandom();
    for (const ISpawnPointInfo* point : points.Items()) {
        if (point->Position().distance(position) < nearest->Position().distance(position)) {
            nearest = point;
        }
    }
    return nearest;
}

} // namespace inventory
