#pragma once

#include "bots/navigation/MapNavMesh.h"
#include "core/runtime/Scheduler.h"

#include <functional>

namespace bots {

/// Finds paths for one player, one at a time.
class IPathBuilder {
public:
    /// Called with the path, which is empty if there is none.
    using OnCompleted = std::function<void(std::vector<Waypoint> path)>;

    virtual ~IPathBuilder() = default;
    virtual bool IsDone() const = 0;
    /// Calls back in a later frame. Cancels the previous request if it is still pending.
    virtual void BuildPath(const core::Vector3& from, const core::Vector3& destination, OnCompleted onCompleted) = 0;
    /// Cancels the pending request, which then never calls back.
    virtual void CancelPathBuilding() = 0;
};

class NavPathBuilder final : public IPathBuilder {
public:
    NavPathBuilder(MapNavMesh& map, core::Scheduler& scheduler) : _map(map), _scheduler(scheduler) {}

    bool IsDone() const override { return !_isWaiting; }
    void BuildPath(const core::Vector3& from, const core::Vector3& destination, OnCompleted onCompleted) override;
    void CancelPathBuilding() override;

private:
    MapNavMesh& _map;
    core::Scheduler& _scheduler;
    bool _isWaiting = false;
    core::Lifetime _request;
};

} // namespace bots
