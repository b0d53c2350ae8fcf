#include "bots/navigation/PathFollowingSystem.h"

#include "bots/steering/Steering.h"
#include "core/logging/Logger.h"
#include "physics/PhysTransform.h"
#include "players/movement/PlayerRigidbody.h"

#include <cmath>

namespace bots {

namespace {

constexpr float EndReachedDistanceEpsilon = 0.2f;

/// The waypoint ahead lies beyond a gap.
bool IsLeaping(const PathFollowingComponent& path) {
    return path.CurrentWaypoint > 0 && path.CurrentPath[path.CurrentWaypoint - 1].IsLeap;
}

/// Ways over steps and slopes are a little higher or lower than the feet.
bool IsNear(const core::Vector3& feet, const core::Vector3& waypoint) {
    constexpr float NextWaypointDistanceEpsilon = 0.6f;
    constexpr float SameLevel = 1.5f;
    const core::Vector3 way = waypoint - feet;
    const bool isLevel = std::abs(way.y()) < SameLevel;
    return std::hypot(way.x(), isLevel ? 0 : way.y(), way.z()) < NextWaypointDistanceEpsilon;
}

} // namespace

void PathFollowingFiller::OnAdded(const players::PlayerAddedSignal& signal) {
    _entities.Add(signal.Player.EntityId,
                  std::make_shared<PathFollowingComponent>(std::make_unique<NavPathBuilder>(_map, _scheduler)));
}

void PathFollowingFiller::OnRemoved(const players::PlayerRemovedSignal& signal) {
    _entities.Remove<PathFollowingComponent>(signal.Player.EntityId);
}

bool PathFollowingSystem::IsDestinationReached(core::EntityId player) const {
    const auto& path = *_entities.Get<PathFollowingComponent>(player);
    return path.ReachedEndOfPath && FeetOf(player).distance(path.Destination()) + path.RemainingDistance <=
                                        path.EndReachedDistance + EndReachedDistanceEpsilon;
}

std::optional<core::Vector3> PathFollowingSystem::TryGetCurrentWaypoint(core::EntityId player) const {
    const auto& path = *_entities.Get<PathFollowingComponent>(player);
    if (path.CurrentPath.empty()) {
        return {};
    }
    return path.CurrentPath[path.CurrentWaypoint];
}

void PathFollowingSystem::Update(core::EntityId player) {
    auto& path = *_entities.Get<PathFollowingComponent>(player);
    if (_clock.GameSeconds() - path.PreviousRepathTime >= path.RepathRate && !path.IsPathPending) {
        RequestPath(player, path);
    }
    if (path.CurrentPath.empty() || path.ReachedEndOfPath || path.IsError) {
        return;
    }
    Advance(player, path);
    path.RemainingDistance = FeetOf(player).distance(path.CurrentPath.back());
    if (path.RemainingDistance <= path.EndReachedDistance + EndReachedDistanceEpsilon) {
        path.ReachedEndOfPath = true;
        Stop(player);
        return;
    }
    const core::Vector2 stick = StickTowards(*_entities.Get<physics::PhysTransform>(player),
                                             path.CurrentPath[path.CurrentWaypoint], path.SpeedMultiplier);
    if (!players::IsEmpty(stick)) {
        _input.SetMoveInput(player, stick, _clock.DeltaTime());
    }
}

void PathFollowingSystem::RequestPath(core::EntityId player, PathFollowingComponent& path) {
    // Who is in the air will come down further on.
    const bool isFromFeet =
        path.DestinationChanged || path.CurrentPath.empty() || (IsGrounded(player) && !IsLeaping(path));
    const core::Vector3 from = isFromFeet ? FeetOf(player) : path.CurrentPath[path.CurrentWaypoint];
    path.PreviousRepathTime = _clock.GameSeconds();
    path.IsPathPending = true;
    path.IsError = false;
    path.DestinationChanged = false;
    path.ReachedEndOfPath = false;
    path.PathBuilder->BuildPath(from, path.Destination(), [this, player](std::vector<Waypoint> points) {
        OnPathCompleted(player, std::move(points));
    });
}

void PathFollowingSystem::OnPathCompleted(core::EntityId player, std::vector<Waypoint> points) {
    auto& path = *_entities.Get<PathFollowingComponent>(player);
    path.CurrentWaypoint = 0;
    path.CurrentPath = std::move(points);
    path.IsError = path.CurrentPath.empty();
    path.IsPathPending = false;
    if (path.IsError) {
        const core::Vector3& goal = path.Destination();
        path.RemainingDistance = std::numeric_limits<float>::infinity();
        path.DebugLastErrorDestination = goal;
        core::Logger::Log("Error Destination: ({0}, {1}, {2})", goal.x(), goal.y(), goal.z());
    } else {
        path.RemainingDistance = FeetOf(player).distance(path.CurrentPath.back());
    }
}

void PathFollowingSystem::Advance(core::EntityId player, PathFollowingComponent& path) const {
    const core::Vector3& feet = FeetOf(player);
    const bool isGrounded = IsGrounded(player);
    while (path.CurrentWaypoint + 1 < path.CurrentPath.size() && IsNear(feet, path.CurrentPath[path.CurrentWaypoint])) {
        if (path.CurrentPath[path.CurrentWaypoint].IsLeap && !isGrounded) {
            break; // the next leap waits for the ground
        }
        ++path.CurrentWaypoint;
    }
    if (IsLeaping(path) && isGrounded) {
        constexpr float TakeOff = 1.2f;
        if (feet.distance(path.CurrentPath[path.CurrentWaypoint - 1]) < TakeOff) {
            _input.SetInputCommand(player, players::EInputCommand::Jump);
        } else {
            path.DestinationChanged = true; // came down elsewhere
            path.PreviousRepathTime = PathFollowingComponent::Never;
        }
    }
}

void PathFollowingSystem::Stop(core::EntityId player) {
    auto& path = *_entities.Get<PathFollowingComponent>(player);
    path.PathBuilder->CancelPathBuilding();
    path.IsPathPending = false;
    path.CurrentPath.clear();
    path.CurrentWaypoint = 0;
    path.PreviousRepathTime = PathFollowingComponent::Never;
    path.DestinationChanged = true;
    path.RemainingDistance = 0;
}

core::Vector3 PathFollowingSystem::GetNearestReachableRandomPoint(core::EntityId player, float radius) const {
    const NavMesh* mesh = _map.Find();
    if (!mesh) {
        core::Logger::LogError("There is no navigation mesh to look for a random point on.");
        return {};
    }
    return mesh->RandomPlaceNear(FeetOf(player), radius);
}

bool PathFollowingSystem::AtDestinationPoint(core::EntityId player) const {
    const auto& path = *_entities.Get<PathFollowingComponent>(player);
    return FeetOf(player).distance(path.Destination()) < path.EndReachedDistance + EndReachedDistanceEpsilon;
}

bool PathFollowingSystem::CanReachPoint(core::EntityId player, const core::Vector3& point) const {
    constexpr float Near = 2;
    const NavMesh* mesh = _map.Find();
    return mesh && mesh->CanReach(FeetOf(player), point, Near);
}

bool PathFollowingSystem::IsGrounded(core::EntityId player) const {
    return _entities.Get<players::PlayerRigidbody>(player)->IsGrounded;
}

const core::Vector3& PathFollowingSystem::FeetOf(core::EntityId player) const {
    return _entities.Get<physics::PhysTransform>(player)->Position();
}

} // namespace bots
