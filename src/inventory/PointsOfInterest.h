#pragma once

#include "inventory/PointsCollection.h"

// Where bots go when nothing calls them elsewhere.

namespace inventory {

using game::ISpawnPointInfo;

class IPointsOfInterestProvider {
public:
    virtual ~IPointsOfInterestProvider() = default;
    /// The place to visit next; all bots share one round. Null when the map has none.
    virtual const ISpawnPointInfo* GetNext() = 0;
};

class ISniperPointsOfInterestProvider {
public:
    virtual ~ISniperPointsOfInterestProvider() = default;
    /// A perch of the team or one open to everybody; null when there is none.
    virtual const ISpawnPointInfo* GetRandom(game::EPlayerTeam team) const = 0;
    virtual const ISpawnPointInfo* GetNearest(game::EPlayerTeam team, const core::Vector3& position) const = 0;
};

/// One kind of the match's map's points, one after another. Begins anew with another map.
class SequentialMapPoints {
public:
    using Kind = std::vector<game::SpawnPointInfo> game::GameSceneConfigData::*;

    SequentialMapPoints(const game::IGameSceneConfigDataContext& map, Kind kind) : _map(map), _kind(kind) {}

    /// The next point; null without a map, or when the map has none.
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
    /// The nearest perch; of equally near ones any may be the answer.
    const ISpawnPointInfo* GetNearest(game::EPlayerTeam team, const core::Vector3& position) const override;

private:
    PointsCollection<const ISpawnPointInfo*> Of(game::EPlayerTeam team) const;

    const game::IGameSceneConfigDataContext& _map;
    core::IBotRandomProvider& _random;
};

} // namespace inventory
