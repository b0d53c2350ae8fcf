#include "bots/AiComponent.h"
#include "bots/navigation/PathFollowing.h"
#include "bots/senses/SensoryMemory.h"
#include "bots/steering/EnvironmentPointsHelper.h"
#include "bots/tasks/BotNodes.h"
#include "inventory/PointsOfInterest.h"
#include "physics/PhysTransform.h"
#include "trees/NodeTable.h"

// Tree nodes for choosing places to go to, and for following paths.

namespace bots {

using trees::EStatus;
using trees::In;
using trees::Out;

namespace {

/// Follows a path to a point or a player. Fails if there is no path, or if the bot gets stuck.
class MoveToPosition final : public core::Extends<trees::AAction> {
public:
    MoveToPosition(const AiComponent& bot, const core::EntitiesContext& entities, IPathFollowingSystem& paths,
                   PathFollowingComponent& path)
        : _bot(bot), _entities(entities), _paths(paths), _path(path) {}

    In<core::Vector3> TargetPosition;
    In<core::EntityId> TargetPlayer; // takes precedence over the position
    In<float> RepathPause = 1;       // seconds between two path requests
    In<float> SpeedMultiplier = 1;
    In<float> KeepDistance = 0;

private:
    EStatus Start() override {
        _path.Destination = Target();
        _path.EndReachedDistance = KeepDistance;
        _path.SpeedMultiplier = SpeedMultiplier;
        _path.RepathRate = RepathPause;
        return _paths.AtDestinationPoint(_bot.EntityId) ? EStatus::Success : EStatus::Running;
    }

    EStatus Update(float) override {
        if (!IsKeepMoving()) {
            return EStatus::Failure;
        }
        _path.Destination = Target();
        _paths.Update(_bot.EntityId);
        if (_path.ReachedEndOfPath && !_path.IsPathPending) {
            return EStatus::Success;
        }
        return _path.IsError ? EStatus::Failure : EStatus::Running;
    }

    void Stop() override { _paths.Stop(_bot.EntityId); }

    core::Vector3 Target() const {
        const auto* player = _entities.TryGet<physics::PhysTransform>(TargetPlayer);
        return player ? player->Position() : TargetPosition.Get();
    }

    /// Returns false if the remaining distance has hardly changed since the last check, which means that the bot is
    /// stuck. `_checked` isn't reset between runs: if the last check was 10 seconds into one run, the next run isn't
    /// checked during its first 10 seconds.
    bool IsKeepMoving() {
        constexpr float SecondsBetweenChecks = 0.3f;
        constexpr float MinProgress = 0.1f; // metres; with less progress, the bot is stuck
        const float remaining = _path.RemainingDistance;
        if (!_checked) {
            _checked = Elapsed();
        }
        if (Elapsed() - *_checked <= SecondsBetweenChecks) {
            _nearest = std::min(_nearest, remaining);
            _farthest = std::max(_farthest, remaining);
            return true;
        }
        const bool isMoving = _farthest - _nearest > MinProgress;
        _checked = Elapsed();
        _nearest = _farthest = remaining;
        return isMoving;
    }

    const AiComponent& _bot;
    const core::EntitiesContext& _entities;
    IPathFollowingSystem& _paths;
    PathFollowingComponent& _path;
    std::optional<float> _checked; // seconds into the run at the last check, which may have been in an earlier run
    float _nearest = std::numeric_limits<float>::max();     // shortest remaining distance since the last check
    float _farthest = std::numeric_limits<float>::lowest(); // longest remaining distance since the last check
};
BOOST_DESCRIBE_STRUCT(MoveToPosition, (), (TargetPosition, TargetPlayer, RepathPause, SpeedMultiplier, KeepDistance))

struct GetPathNextWaypoint {
    Out<core::Vector3> Destination;

    bool operator()(const AiComponent& bot, const IPathFollowingSystem& paths) const {
        const auto waypoint = paths.TryGetCurrentWaypoint(bot.EntityId);
        if (waypoint) {
            Destination.Set(*waypoint);
        }
        return waypoint.has_value();
    }
};
BOOST_DESCRIBE_STRUCT(GetPathNextWaypoint, (), (Destination))

struct GetPathRemainingDistance {
    Out<float> RemainingDistance;

    bool operator()(const PathFollowingComponent& path) const {
        RemainingDistance.Set(path.RemainingDistance);
        return true;
    }
};
BOOST_DESCRIBE_STRUCT(GetPathRemainingDistance, (), (RemainingDistance))

struct IsPathIsOver {
    bool operator()(const PathFollowingComponent& path) const { return path.ReachedEndOfPath; }
};

struct CanReachEnemy {
    In<core::Vector3> EnemyPosition;

    bool operator()(const AiComponent& bot, const IPathFollowingSystem& paths) const {
        return paths.CanReachPoint(bot.EntityId, EnemyPosition);
    }
};
BOOST_DESCRIBE_STRUCT(CanReachEnemy, (), (EnemyPosition))

/// Whether the target is at most `Distance` metres from the bot, in a straight line.
struct IsNear {
    In<core::Vector3> Target;
    In<float> Distance;

    bool operator()(const AiComponent& bot) const {
        return bot.Transform->Position().distance(Target.Get()) <= Distance;
    }
};
BOOST_DESCRIBE_STRUCT(IsNear, (), (Target, Distance))

struct GetNearestReachableRandomPoint {
    Out<core::Vector3> Destination;
    In<float> Radius;

    bool operator()(const AiComponent& bot, const IPathFollowingSystem& paths) const {
        Destination.Set(paths.GetNearestReachableRandomPoint(bot.EntityId, Radius));
        return true;
    }
};
BOOST_DESCRIBE_STRUCT(GetNearestReachableRandomPoint, (), (Destination, Radius))

struct GetNearestRandomPoint {
    Out<core::Vector3> Destination;
    In<core::Vector3> Center; // the bot's position if no variable is given
    In<float> RadiusMin;
    In<float> RadiusMax;

    bool operator()(const AiComponent& bot, const IEnvironmentPointsHelper& points) const {
        const auto center = Center.IsBound() ? std::optional(Center.Get()) : std::nullopt;
        Destination.Set(points.GetRandomPointInAnnulus(bot.EntityId, RadiusMin, RadiusMax, center));
        return true;
    }
};
BOOST_DESCRIBE_STRUCT(GetNearestRandomPoint, (), (Destination, Center, RadiusMin, RadiusMax))

/// Returns the map's next point of interest. Despite the name, the points come in a fixed order.
struct GetRandomPoint {
    Out<core::Vector3> Output;

    bool operator()(inventory::IPointsOfInterestProvider& points) const {
        const auto* point = points.GetNext();
        if (point) {
            Output.Set(point->Position());
        }
        return point;
    }
};
BOOST_DESCRIBE_STRUCT(GetRandomPoint, (), (Output))

struct GetBestAttackPoint {
    Out<core::Vector3> Destination;
    In<float> Radius = 2;
    // Degrees from the enemy's view direction; a bot within this angle goes to the enemy's side, not behind it.
    In<float> BackAngle = 45;

    bool operator()(const AiComponent& bot, const SensoryMemory& memory, const IEnvironmentPointsHelper& points) const {
        const core::EntityId enemy = memory.CurrentEnemyTarget;
        if (enemy.IsNull()) {
            return false;
        }
        Destination.Set(points.GetBestAttackPoint(bot.EntityId, enemy, Radius, BackAngle));
        return true;
    }
};
BOOST_DESCRIBE_STRUCT(GetBestAttackPoint, (), (Destination, Radius, BackAngle))

} // namespace

void AddPathTasks(trees::NodeTable& nodes) {
    nodes.Add<MoveToPosition, GetPathNextWaypoint, GetPathRemainingDistance, IsPathIsOver, CanReachEnemy, IsNear,
              GetNearestReachableRandomPoint, GetNearestRandomPoint, GetRandomPoint, GetBestAttackPoint>();
}

} // namespace bots
