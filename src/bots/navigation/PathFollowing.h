#pragma once

#include "bots/navigation/PathBuilder.h"
#include "core/ids/Ids.h"

#include <limits>

namespace bots {

/// Component: the path that a player follows.
struct PathFollowingComponent {
    explicit PathFollowingComponent(std::unique_ptr<IPathBuilder> builder) : PathBuilder(std::move(builder)) {}

    static constexpr double Never = std::numeric_limits<double>::lowest();

    core::Vector3 Destination;
    // Distance from the path's end at which it counts as reached, not counting a small tolerance.
    float EndReachedDistance = 0;
    float RemainingDistance = 0; // metres in a straight line to the end of the path; infinite if no path was found
    bool ReachedEndOfPath = false;
    bool IsPathPending = false;
    bool IsError = false; // no path was found
    float SpeedMultiplier = 1;
    float RepathRate = 1; // seconds between two path requests
    std::vector<Waypoint> CurrentPath;
    size_t CurrentWaypoint = 0; // index of the point that the player is walking to
    double PreviousRepathTime = Never;
    core::Vector3 LastProgressPosition; // position where the player last made progress
    double LastProgressTime = Never;    // time at which the player last made progress
    double LastFollowedTime = Never;    // when the player last followed the path
    double YieldUntil = Never;          // until then, the player steps back to let others pass
    std::optional<core::Vector3> DebugLastErrorDestination;
    const std::unique_ptr<IPathBuilder> PathBuilder;
};

/// Whether a player is jumping over a gap or dropping from an edge, from the start of the run-up to the landing.
inline bool IsLeaping(const PathFollowingComponent& path) {
    return path.CurrentWaypoint > 0 && path.CurrentPath[path.CurrentWaypoint - 1].IsLeap;
}

/// Moves players along paths.
class IPathFollowingSystem {
public:
    virtual ~IPathFollowingSystem() = default;

    virtual bool IsDestinationReached(core::EntityId player) const = 0;
    virtual std::optional<core::Vector3> TryGetCurrentWaypoint(core::EntityId player) const = 0;
    /// Moves the player for one frame, and searches for a new path when it is time.
    virtual void Update(core::EntityId player) = 0;
    /// Forgets the path and cancels the search. `ReachedEndOfPath` and `IsError` keep their values.
    virtual void Stop(core::EntityId player) = 0;
    /// Returns a random reachable place within the radius.
    virtual core::Vector3 GetNearestReachableRandomPoint(core::EntityId player, float radius) const = 0;
    /// Whether the player is already at its destination.
    virtual bool AtDestinationPoint(core::EntityId player) const = 0;
    /// Whether a path leads to within two metres of the point.
    virtual bool CanReachPoint(core::EntityId player, const core::Vector3& point) const = 0;
};

} // namespace bots
