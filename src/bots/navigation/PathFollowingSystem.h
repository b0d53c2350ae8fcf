#pragma once

#include "bots/navigation/PathFollowing.h"
#include "core/entities/EntitiesContext.h"
#include "core/random/RandomProvider.h"
#include "core/time/TimestampProvider.h"
#include "players/input/PlayerInput.h"
#include "players/movement/PlayerRigidbody.h"
#include "players/registry/PlayerServices.h"

namespace bots {

/// Adds the path component to every player.
class PathFollowingFiller final : public core::Implements<players::IPlayerFiller> {
public:
    PathFollowingFiller(core::EntitiesContext& entities, MapNavMesh& map, core::Scheduler& scheduler)
        : _entities(entities), _map(map), _scheduler(scheduler) {}

    void OnAdded(const players::PlayerAddedSignal& signal) override;
    void OnRemoved(const players::PlayerRemovedSignal& signal) override;

private:
    core::EntitiesContext& _entities;
    MapNavMesh& _map;
    core::Scheduler& _scheduler;
};

class PathFollowingSystem final : public core::Implements<IPathFollowingSystem> {
public:
    PathFollowingSystem(core::EntitiesContext& entities, players::IPlayerInputHandler& input, MapNavMesh& map,
                        const core::ITimeProvider& clock, core::IBotRandomProvider& random)
        : _entities(entities), _input(input), _map(map), _clock(clock), _random(random) {}

    bool IsDestinationReached(core::EntityId player) const override;
    std::optional<core::Vector3> TryGetCurrentWaypoint(core::EntityId player) const override;
    void Update(core::EntityId player) override;
    void Stop(core::EntityId player) override;
    core::Vector3 GetNearestReachableRandomPoint(core::EntityId player, float radius) const override;
    bool AtDestinationPoint(core::EntityId player) const override;
    bool CanReachPoint(core::EntityId player, const core::Vector3& point) const override;

private:
    void RequestPath(core::EntityId player, PathFollowingComponent& path);
    void OnPathCompleted(core::EntityId player, std::vector<Waypoint> points);
    static void Advance(PathFollowingComponent& path, const core::Vector3& feet, bool isGrounded);
    /// Jumps at the right moment. Returns false if the player is in the air and mustn't gain any more speed.
    bool Leap(core::EntityId player, PathFollowingComponent& path, const core::Vector3& feet,
              const players::PlayerRigidbody& body);

    /// Whether the player is stepping back. Players who push through a door side by side would otherwise block each
    /// other forever.
    bool IsYielding(core::EntityId player, PathFollowingComponent& path) const;

    /// Returns the distance from the path's end at which it counts as reached.
    float ArrivalDistance(const PathFollowingComponent& path) const;
    const core::Vector3& FeetOf(core::EntityId player) const;

    core::EntitiesContext& _entities;
    players::IPlayerInputHandler& _input;
    MapNavMesh& _map;
    const core::ITimeProvider& _clock;
    core::IRandomProvider& _random;
};

} // namespace bots
