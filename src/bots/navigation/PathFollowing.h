#pragma once

#include "bots/navigation/PathBuilder.h"
#include "core/ids/Ids.h"

#include <limits>

namespace bots {

/// Component: the way that a player is led along.
struct PathFollowingComponent {
    explicit PathFollowingComponent(std::unique_ptr<IPathBuilder> builder) : PathBuilder(std::move(builder)) {}

    static constexpr double Never = std::numeric_limits<double>::lowest();

    core::Vector3 Destination;
    float EndReachedDistance = 0; // how near to the path's end is near enough
    float RemainingDistance = 0;  // as the crow flies; infinite when there is no way
    bool ReachedEndOfPath = false;
    bool IsPathPending = false;
    bool IsError = false; // there was no way
    float SpeedMultiplier = 1;
    float RepathRate = 1; // seconds between two requests
    std::vector<Waypoint> CurrentPath;
    size_t CurrentWaypoint = 0; // walked to
    double PreviousRepathTime = Never;
    core::Vector3 HeldAt;         // where it was when it last came forward
    double HeldSince = Never;     // and when
    double LedAt = Never;         // last
    double GivesWayUntil = Never; // to others who are held up there, too
    std::optional<core::Vector3> DebugLastErrorDestination;
    const std::unique_ptr<IPathBuilder> PathBuilder;
};

/// Whether a player is leaping: from the start of a run-up to the landing.
inline bool IsLeaping(const PathFollowingComponent& path) {
    return path.CurrentWaypoint > 0 && path.CurrentPath[path.CurrentWaypoint - 1].IsLeap;
}

/// Leads players along paths. Acts only for whom it is called.
class IPathFollowingSystem {
public:
    virtual ~IPathFollowingSystem() = default;

    virtual bool IsDestinationReached(core::EntityId player) const = 0;
    virtual std::optional<core::Vector3> TryGetCurrentWaypoint(core::EntityId player) const = 0;
    /// One frame's way: plans again when it is time, and moves on.
    virtual void Update(core::EntityId player) = 0;
    /// Forgets the path and what was asked for. What was reached or failed stays known.
    virtual void Stop(core::EntityId player) = 0;
    /// A place that can be walked to and is no further away than the radius.
    virtual core::Vector3 GetNearestReachableRandomPoint(core::EntityId player, float radius) const = 0;
    /// Whether the player stands at its destination already.
    virtual bool AtDestinationPoint(core::EntityId player) const = 0;
    /// Whether a way leads to within two metres of the point.
    virtual bool CanReachPoint(core::EntityId player, const core::Vector3& point) const = 0;
};

} // namespace bots
