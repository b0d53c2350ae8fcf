#pragma once

#include "inventory/PointsCollection.h"

// The places that bots visit when they have nothing else to do.

namespace inventory {

using game::ISpawnPointInfo;

class IPointsOfInterestProvider {
public:
    virtual ~IPointsOfInterestProvider() = default;
    /// Returns the next place to visit, or null if the map has none. All bots share one sequence.
    virtual const ISpawnPointInfo* GetNext() = 0;
};

class ISniperPointsOfInterestProvider {
public:
    virtual ~ISniperPointsOfInterestProvider() = default;
    /// Returns a random sniper position that the team can use, or null if there is none.
    virtual const ISpawnPointInfo* GetRandom(game::EPlayerTeam team) const = 0;
    virtual const ISpawnPointInfo* GetNearest(game::EPlayerTeam team, const core::Vector3& position) const = 0;
};

/// Returns the map's points of one kind in turn. Starts again with the first when the map changes.
class SequentialMapPoints {
public:
    using Kind = std::vector<game::SpawnPointInfo> game::GameSceneConfigData::*;

    SequentialMapPoints(const game::IGameSceneConfigDataContext& map, Kind kind) : _map(map), _kind(kind) {}

    /// Returns the next point, or null if there is no map or the map has no such points.
    const ISpawnPointInfo* GetNext();

private:
    const game::IGameSceneConfigDataContext& _map;
    Kind _kind;
    std::shared_ptr<const game::GameSceneConfigData> _current;
    size_t _index = 0;
};

class PointsOfInterestProvider final : public core::Implements<IPointsOfInterestProvider> {
public:
    explicit PointsOfInterestProvider(const game::IGameSceneConfigDataContext& map)
        : _points(map, &game::GameSceneConfigData::InterestSpawnPoints) {}

    const ISpawnPointInfo* GetNext() override { return _points.GetNext(); }

private:
    SequentialMapPoints _points;
};

class SniperPointsOfInterestProvider final : public core::Implements<ISniperPointsOfInterestProvider> {
public:
    SniperPointsOfInterestProvider(const game::IGameSceneConfigDataContext& map, core::IBotRandomProvider& random)
        : _map(map), _random(random) {}

    const ISpawnPointInfo* GetRandom(game::EPlayerTeam team) const override;
    /// Returns the nearest sniper position. If several are equally near, returns any of them.
    const ISpawnPointInfo* GetNearest(game::EPlayerTeam team, const core::Vector3& position) const override;

private:
    PointsCollection<const ISpawnPointInfo*> Of(game::EPlayerTeam team) const;

    const game::IGameSceneConfigDataContext& _map;
    core::IBotRandomProvider& _random;
};

} // namespace inventory
