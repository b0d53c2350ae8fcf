/*
 * Picks the next place for a bot to go from three sources, in a fixed order: the flag once it has
 * been created, then the capture points in turn, then the wrapped provider. The turn counter is
 * shared by whoever asks, so successive callers are spread over the points.
 */
#pragma once

#include "core/entities/EntitiesContext.h"
#include "inventory/PointsOfInterest.h"
#include "match/modes/CapturePoints.h"
#include "match/modes/GunfightFlag.h"

namespace match {

/// Interests bots in what their match is about, until they understand its rules: one point after another, or the flag.
class GoalPointsStandIn final : public core::Implements<inventory::IPointsOfInterestProvider> {
public:
    GoalPointsStandIn(inventory::IPointsOfInterestProvider& others, const core::EntitiesContext& entities,
                      const core::IGameSceneConfigDataContext& map, const IGunfightFlagController* flag)
        : _others(others), _entities(entities), _map(map), _flag(flag) {}

    const core::ISpawnPointInfo* GetNext() override {
        if (_flag && _flag->IsFlagCreated()) {
            // Kept in a member because the caller gets a pointer; the next call with a flag
            // overwrites what it points to.
            _flagPoint = core::SpawnPointInfo(_flag->GetFlagPosition());
            return &_flagPoint;
        }
        if (_entities.Count<CapturePoint>() == 0) {
            return _others.GetNext();
        }
        const std::vector<core::CapturePointData>& points = _map.GetContextConfigData()->CapturePoints;
        // With three points, the calls yield 0, 1, 2, 0 and so on.
        return &points[_next++ % points.size()].SpawnPointInfo;
    }

private:
    inventory::IPointsOfInterestProvider& _others;
    const core::EntitiesContext& _entities;
    const core::IGameSceneConfigDataContext& _map;
    // Null in modes without a flag.
    const IGunfightFlagController* _flag;
    core::SpawnPointInfo _flagPoint;
    size_t _next = 0;
};

} // namespace match
