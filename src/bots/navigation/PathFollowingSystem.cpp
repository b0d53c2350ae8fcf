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

/// Where to head for: a little further along the straight way to the next waypoint. A stick that is nearly straight
/// counts as straight, so who only headed for the waypoint would drift off the way while looking elsewhere.
core::Vector3 PointAhead(const PathFollowingComponent& path, const core::Vector3& feet) {
    const core::Vector3& end = path.CurrentPath[path.CurrentWaypoint];
    const core::Vector3& start = path.CurrentPath[path.CurrentWaypoint > 0 ? path.CurrentWaypoint - 1 : 0];
    constexpr float Ahead = 1.5f;
    const core::Vector3 way = end - start;
    const float length = way.length();
    const float passed = length > 0 ? (feet - start).dot(way) / length : 0;
    return passed + Ahead < length ? core::Vector3(start + way * ((passed + Ahead) / length)) : end;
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
    return path.ReachedEndOfPath && FeetOf(player).distance(path.Destination) + path.RemainingDistance <=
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
    const bool isTimeToPlan = _clock.GameSeconds() - path.PreviousRepathTime >= path.RepathRate;
    const bool isOnWalk = IsGrounded(player) && !IsLeaping(path); // else it has yet to come down
    if (isTimeToPlan && !path.IsPathPending && (isOnWalk || path.CurrentPath.empty())) {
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
                                             PointAhead(path, FeetOf(player)), path.SpeedMultiplier);
    const bool x = IsLeaping(path) && !IsGrounded(player) && _entities.Get<players::PlayerRigidbody>(player)->Velocity.length() > 7;
    if (!players::IsEmpty(stick) && !x) {
        _input.SetMoveInput(player, stick, _clock.DeltaTime());
    }
}

void PathFollowingSystem::RequestPath(core::EntityId player, PathFollowingComponent& path) {
    path.PreviousRepathTime = _clock.GameSeconds();
    path.IsPathPending = true;
    path.IsError = false;
    path.ReachedEndOfPath = false;
    path.PathBuilder->BuildPath(FeetOf(player), path.Destination, [this, player](std::vector<Waypoint> points) {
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
        const core::Vector3& goal = path.Destination;
        path.RemainingDistance = std::numeric_limits<float>::infinity();
        path.DebugLastErrorDestination = goal;
        core::Logger::Log("Error Destination: ({0}, {1}, {2})", goal.x(), goal.y(), goal.z());
    } else {
        path.RemainingDistance = FeetOf(player).distance(path.CurrentPath.back());
    }
}

void PathFollowingSystem::Advance(core::EntityId player, PathFollowingComponent& path) {
    const core::Vector3& feet = FeetOf(player);
    const bool isGrounded = IsGrounded(player);
    while (path.CurrentWaypoint + 1 < path.CurrentPath.size() && IsNear(feet, path.CurrentPath[path.CurrentWaypoint])) {
        if (path.CurrentPath[path.CurrentWaypoint].IsLeap && !isGrounded) {
            break; // the next leap waits for the ground
        }
        ++path.CurrentWaypoint;
    }
    if (IsLeaping(path) && isGrounded && !path.IsPathPending) {
        Leap(player, path);
    }
}

void PathFollowingSystem::Leap(core::EntityId player, PathFollowingComponent& path) {
    constexpr float Shortest = 2;
    constexpr float Detour = 1;
    constexpr float Drop = 1; // over an edge one just runs
    const core::Vector3& start = path.CurrentPath[path.CurrentWaypoint - 1];
    const core::Vector3& landing = path.CurrentPath[path.CurrentWaypoint];
    const float ahead = FeetOf(player).distance(landing);
    const core::Vector3& velocity = _entities.Get<players::PlayerRigidbody>(player)->Velocity;
    const float reach = 1.9f + 0.45f * velocity.dot(landing - FeetOf(player)) / ahead;
    if (FeetOf(player).distance(start) + ahead > start.distance(landing) + Detour) {
        RequestPath(player, path); // came down elsewhere
    } else if (ahead > Shortest && ahead < reach && start.y() - landing.y() < Drop) {
        _input.SetInputCommand(player, players::EInputCommand::Jump);
    }
}

void PathFollowingSystem::Stop(core::EntityId player) {
    auto& path = *_entities.Get<PathFollowingComponent>(player);
    path.PathBuilder->CancelPathBuilding();
    path.IsPathPending = false;
    path.CurrentPath.clear();
    path.CurrentWaypoint = 0;
    path.PreviousRepathTime = PathFollowingComponent::Never;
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
    return FeetOf(player).distance(path.Destination) < path.EndReachedDistance + EndReachedDistanceEpsilon;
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
