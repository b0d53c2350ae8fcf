#include "bots/navigation/PathFollowingSystem.h"

#include "bots/steering/Steering.h"
#include "core/logging/Logger.h"
#include "physics/PhysTransform.h"
#include "players/movement/PlayerRigidbody.h"

#include <algorithm>
#include <cmath>

namespace bots {

namespace {

constexpr float RunSpeed = 8; // metres per second

/// Whether the feet are at the waypoint. On steps and slopes, paths are slightly higher or lower than the feet.
bool IsNear(const core::Vector3& feet, const core::Vector3& waypoint) {
    constexpr float NextWaypointDistanceEpsilon = 0.6f;
    constexpr float SameLevel = 1.5f;
    const core::Vector3 offset = waypoint - feet;
    const bool isLevel = std::abs(offset.y()) < SameLevel;
    return std::hypot(offset.x(), isLevel ? 0 : offset.y(), offset.z()) < NextWaypointDistanceEpsilon;
}

/// Returns the point to head for: a little further along the straight line to the next waypoint. Heading for the
/// waypoint itself isn't enough: movement input that is almost straight ahead is treated as straight ahead, so players
/// who look slightly to the side would drift off the line.
core::Vector3 PointAhead(const PathFollowingComponent& path, const core::Vector3& feet) {
    constexpr float Ahead = 1.5f;
    const core::Vector3& end = path.CurrentPath[path.CurrentWaypoint];
    const core::Vector3& start = path.CurrentPath[std::max<size_t>(path.CurrentWaypoint, 1) - 1];
    const core::Vector3 offset = end - start;
    const float length = offset.length();
    const float wanted = length > 0 ? (feet - start).dot(offset) / length + Ahead : 0;
    return wanted < length ? core::Vector3(start + offset * (wanted / length)) : end;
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
    return path.ReachedEndOfPath &&
           FeetOf(player).distance(path.Destination) + path.RemainingDistance <= ArrivalDistance(path);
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
    const auto& transform = *_entities.Get<physics::PhysTransform>(player);
    const auto& body = *_entities.Get<players::PlayerRigidbody>(player);
    const core::Vector3& feet = transform.Position();

    // First, because a jump may begin here, and no new path is requested during a jump.
    Advance(path, feet, body.IsGrounded);
    const bool isTimeToPlan = _clock.Realtime() - path.PreviousRepathTime >= path.RepathRate;
    // No new path in mid-air, because it isn't known where the player will land.
    const bool isWalking = body.IsGrounded && !IsLeaping(path);
    if (isTimeToPlan && !path.IsPathPending && (isWalking || path.CurrentPath.empty())) {
        RequestPath(player, path);
    }
    if (path.CurrentPath.empty() || path.ReachedEndOfPath) {
        return;
    }
    path.RemainingDistance = feet.distance(path.CurrentPath.back());
    if (path.RemainingDistance <= ArrivalDistance(path)) {
        path.ReachedEndOfPath = true;
        Stop(player);
        return;
    }
    if (IsLeaping(path) && !Leap(player, path, feet, body)) {
        return;
    }
    const core::Vector3 offset = path.CurrentPath[path.CurrentWaypoint] - feet;
    if (!IsLeaping(path) && offset.length() < 1.5f * RunSpeed * _clock.DeltaTime() && body.Velocity.dot(offset) < 0) {
        return; // after overshooting the waypoint at a low frame rate, stop and turn instead of circling around it
    }
    core::Vector2 stick = StickTowards(transform, PointAhead(path, feet), path.SpeedMultiplier);
    if (!IsLeaping(path)) {
        stick = KeepDistance(_entities, player, stick);
    } else if (!players::IsEmpty(stick)) {
        stick = stick * (1 / stick.Length()); // full speed, even after walking slowly
    }
    if (!players::IsEmpty(stick)) {
        const float ahead = !IsLeaping(path) && IsYielding(player, path) ? -1.0f : 1.0f;
        _input.SetMoveInput(player, stick * ahead, _clock.DeltaTime());
    }
}

bool PathFollowingSystem::IsYielding(core::EntityId player, PathFollowingComponent& path) const {
    constexpr float MinProgress = 0.5f;   // metres that count as progress
    constexpr double MaxStuckSeconds = 2; // seconds without progress until the player steps back
    constexpr double StaggerSeconds = 0.3;
    constexpr double StepBack = 0.6;
    // Seconds; if the player doesn't follow the path for longer than this, the time without progress starts again at 0.
    constexpr double MaxPause = 0.5;
    const double now = _clock.Realtime();
    const core::Vector3& feet = FeetOf(player);
    if (now - std::exchange(path.LastFollowedTime, now) > MaxPause ||
        feet.distance(path.LastProgressPosition) > MinProgress) {
        path.LastProgressPosition = feet;
        path.LastProgressTime = now;
    }
    if (now - path.LastProgressTime > MaxStuckSeconds + StaggerSeconds * (core::GetPlayerId(player).Value % 4)) {
        path.LastProgressTime = now;
        path.YieldUntil = now + StepBack;
    }
    return now < path.YieldUntil;
}

void PathFollowingSystem::RequestPath(core::EntityId player, PathFollowingComponent& path) {
    path.PreviousRepathTime = _clock.Realtime();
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

void PathFollowingSystem::Advance(PathFollowingComponent& path, const core::Vector3& feet, bool isGrounded) {
    while (path.CurrentWaypoint + 1 < path.CurrentPath.size()) {
        const Waypoint& waypoint = path.CurrentPath[path.CurrentWaypoint];
        if (!IsNear(feet, waypoint) || (waypoint.IsLeap && !isGrounded)) {
            return;
        }
        ++path.CurrentWaypoint;
    }
}

bool PathFollowingSystem::Leap(core::EntityId player, PathFollowingComponent& path, const core::Vector3& feet,
                               const players::PlayerRigidbody& body) {
    // If the way from the take-off to the landing point is this many metres longer via the player's position, the
    // player has landed elsewhere and needs a new path.
    constexpr float Detour = 1;
    constexpr float MinJump = 2; // metres; players can run over shorter gaps
    // Height difference in metres. To reach even lower ground, players run over the edge instead of jumping.
    constexpr float MinJumpHeight = -1;
    constexpr float MaxFlightSpeed = 7; // metres per second; players who land faster slide off narrow places

    const core::Vector3& start = path.CurrentPath[path.CurrentWaypoint - 1];
    const core::Vector3 offset = path.CurrentPath[path.CurrentWaypoint] - feet;
    const float distance = offset.length();
    if (!body.IsGrounded) {
        return body.Velocity.length() < MaxFlightSpeed;
    }
    if (!path.IsPathPending && feet.distance(start) + distance > start.distance(feet + offset) + Detour) {
        RequestPath(player, path);
    }
    const float reach = 1.9f + 0.45f * body.Velocity.dot(offset) / distance; // measured reach of a jump at this speed
    if (distance > MinJump && distance < reach && offset.y() > MinJumpHeight) {
        _input.SetInputCommand(player, players::EInputCommand::Jump);
    }
    return true;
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
        core::Logger::LogError("Cannot choose a random point: there is no navigation mesh.");
        return {};
    }
    return mesh->RandomPointNear(FeetOf(player), radius, _random);
}

bool PathFollowingSystem::AtDestinationPoint(core::EntityId player) const {
    const auto& path = *_entities.Get<PathFollowingComponent>(player);
    return FeetOf(player).distance(path.Destination) < ArrivalDistance(path);
}

bool PathFollowingSystem::CanReachPoint(core::EntityId player, const core::Vector3& point) const {
    constexpr float Near = 2;
    const NavMesh* mesh = _map.Find();
    return mesh && mesh->CanReach(FeetOf(player), point, Near);
}

float PathFollowingSystem::ArrivalDistance(const PathFollowingComponent& path) const {
    constexpr float EndReachedDistanceEpsilon = 0.2f;
    // With a smaller distance, players would run back and forth over the end at low frame rates.
    return path.EndReachedDistance + std::max(EndReachedDistanceEpsilon, RunSpeed * _clock.DeltaTime());
}

const core::Vector3& PathFollowingSystem::FeetOf(core::EntityId player) const {
    return _entities.Get<physics::PhysTransform>(player)->Position();
}

} // namespace bots
