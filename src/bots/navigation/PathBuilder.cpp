/*
 * Puts each path search off to the next frame, with at most one request pending.
 */
#include "bots/navigation/PathBuilder.h"

#include "core/logging/Logger.h"

namespace bots {

void NavPathBuilder::BuildPath(const core::Vector3& from, const core::Vector3& destination, OnCompleted onCompleted) {
    if (_isWaiting) {
        core::Logger::Log("Path canceled path because a new one was requested");
        CancelPathBuilding();
    }
    _isWaiting = true;
    _scheduler.NextFrame(_request, [this, from, destination, onCompleted = std::move(onCompleted)] {
        // Cleared before the callback, so that onCompleted can request another path without
        // running into the cancel branch above.
        _isWaiting = false;
        const NavMesh* mesh = _map.Find();
        onCompleted(mesh ? mesh->FindPath(from, destination) : std::vector<Waypoint>());
    });
}

void NavPathBuilder::CancelPathBuilding() {
    _request.End();
    _isWaiting = false;
}

} // namespace bots
