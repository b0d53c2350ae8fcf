#include "bots/AiComponent.h"
#include "bots/navigation/PathFollowing.h"
#include "bots/senses/SensoryMemory.h"
#include "bots/steering/EnvironmentPointsHelper.h"
#include "bots/tasks/BotNodes.h"
#include "core/math/Angles.h"
#include "core/time/TimestampProvider.h"
#include "inventory/PointsOfInterest.h"
#include "inventory/WalkableGround.h"
#include "physics/PhysTransform.h"
#include "players/bodies/Body.h"
#include "trees/NodeTable.h"
#include "weapons/Grenades.h"
#include "weapons/Vision.h"

#include <optional>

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

/// Returns a point further along the path, so that bots look into a corner before they turn it. Fails without a path.
struct GetPathPointAhead {
    In<float> Distance = 4; // metres of the way to the point
    Out<core::Vector3> Destination;

    bool operator()(const AiComponent& bot, const PathFollowingComponent& path) const {
        core::Vector3 point = bot.Transform->Position();
        float left = Distance;
        for (size_t i = path.CurrentWaypoint; i < path.CurrentPath.size() && left > 0; ++i) {
            const core::Vector3 offset = path.CurrentPath[i] - point;
            const float length = offset.length();
            point += length > left ? core::Vector3(offset * (left / length)) : offset;
            left -= length;
            if (IsLeaping(path)) {
                break; // bots face the landing point when they jump
            }
        }
        if (!path.CurrentPath.empty()) {
            Destination.Set(point);
        }
        return !path.CurrentPath.empty();
    }
};
BOOST_DESCRIBE_STRUCT(GetPathPointAhead, (), (Distance, Destination))

/// Chooses a place to run to from an enemy's grenade. Fails unless a live grenade has been close to the bot for as long
/// as it needs to react.
class FindGrenadeShelter final : public core::Extends<trees::AAction> {
public:
    FindGrenadeShelter(const AiComponent& bot, core::EntitiesContext& entities, const weapons::IVisionLineRayCast& line,
                       inventory::IWalkableGround& ground, const core::ITimeProvider& clock)
        : _bot(bot), _entities(entities), _line(line), _ground(ground), _clock(clock) {}

    In<float> Radius; // metres
    In<float> Delay;  // seconds to react
    Out<core::Vector3> Destination;

private:
    EStatus Start() override {
        const auto grenade = FindGrenade();
        if (!grenade) {
            _noticedAt.reset();
            return EStatus::Failure;
        }
        _noticedAt = _noticedAt.value_or(_clock.Realtime());
        if (_clock.Realtime() - *_noticedAt < Delay) {
            return EStatus::Failure;
        }
        Destination.Set(FindPlaceAwayFrom(*grenade));
        return EStatus::Success;
    }
    EStatus Update(float) override { return EStatus::Success; }

    std::optional<core::Vector3> FindGrenade() const {
        const core::Vector3& feet = _bot.Transform->Position();
        const players::Character& self = players::GetCharacter(_entities, _bot.EntityId);
        for (const auto& [id, grenade] : _entities.All<weapons::Grenade>()) {
            const auto* owner = _entities.TryGet<players::Character>(grenade.OwnerId);
            const core::Vector3& position = _entities.Get<physics::PhysTransform>(id)->Position();
            const bool isDangerous = grenade.State == weapons::GrenadeState::CanBlow && owner &&
                                     grenade.OwnerId != _bot.EntityId && !IsFriend(self, *owner);
            if (isDangerous && position.distance(feet) < Radius &&
                _line.IsUnobstructed(feet + players::BodyConst::HeadOffset, position)) {
                return position;
            }
        }
        return {};
    }
    core::Vector3 FindPlaceAwayFrom(const core::Vector3& grenade) const {
        constexpr float Distance = 8;
        const core::Vector3& feet = _bot.Transform->Position();
        const core::Vector3 offset = feet - grenade;
        const float away = core::trig::Atan2(offset.x(), offset.z());
        core::Vector3 best = feet;
        for (const float degrees : {0.0f, -40.0f, 40.0f, -80.0f, 80.0f}) {
            const float angle = away + degrees / core::DegreesPerRadian;
            const core::Vector3 way(core::trig::Sin(angle), 0, core::trig::Cos(angle));
            const core::Vector3 place = _ground.Walk(feet, feet + way * Distance).value_or(feet);
            if (place.distance(grenade) > best.distance(grenade)) {
                best = place;
            }
        }
        return best;
    }

    const AiComponent& _bot;
    core::EntitiesContext& _entities;
    const weapons::IVisionLineRayCast& _line;
    inventory::IWalkableGround& _ground;
    const core::ITimeProvider& _clock;
    std::optional<double> _noticedAt; // game time
};
BOOST_DESCRIBE_STRUCT(FindGrenadeShelter, (), (Radius, Delay, Destination))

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
    nodes.Add<MoveToPosition, GetPathNextWaypoint, GetPathPointAhead, FindGrenadeShelter, GetPathRemainingDistance,
              IsPathIsOver, CanReachEnemy, IsNear, GetNearestReachableRandomPoint, GetNearestRandomPoint,
              GetRandomPoint, GetBestAttackPoint>();
}

} // namespace bots
