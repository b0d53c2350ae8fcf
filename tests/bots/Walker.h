/*
 * Sets up a movement match with the bot systems installed and leads its player along navigation
 * paths. The constructor adds the components for turning, aiming and steering to the player, and a
 * walk then sets a destination and plays frames until the path component reports its end. In each
 * frame the body turns first, the path is updated next, and the frame is played last.
 */
#pragma once

#include "bots/BotsInstaller.h"
#include "bots/aiming/AiAiming.h"
#include "bots/navigation/PathFollowing.h"
#include "bots/steering/BodyRotation.h"
#include "bots/steering/Steering.h"
#include "players/MovementMatch.h"

namespace bots {

/// A player who follows paths, by default on the Arena map.
struct Walker : players::MovementMatch {
    explicit Walker(int framesPerSecond = 60, game::EScene scene = game::EScene::DeathmatchDay)
        : MovementMatch(
              framesPerSecond,
              [](core::Container& match) {
                  core::RawInstaller::Install<RawBotsDataInstaller>(match);
                  core::RawInstaller::Install<RawBotsInstaller>(match);
              },
              scene) {
        auto& entities = Get<core::EntitiesContext>();
        entities.Add(id, std::make_shared<BodyRotation>());
        entities.Add(id, std::make_shared<AiAiming>());
        entities.Add(id, std::make_shared<AiSteering>());
        Of<BodyRotation>().RotationSpeed = 360;
    }

    template <class T>
    T& Of() {
        return *Get<core::EntitiesContext>().Get<T>(id);
    }
    IPathFollowingSystem& Paths() { return Get<IPathFollowingSystem>(); }
    const NavMesh& Mesh() { return *Get<MapNavMesh>().Find(); }

    /// Walks to the goal and returns how many seconds that took. The player looks at `lookAt`, or ahead if it is
    /// missing.
    float GoTo(const core::Vector3& goal, const std::optional<core::Vector3>& lookAt = {}) {
        // Ends a walk that never arrives. The caller can tell this only from a returned time of
        // about 40.
        constexpr float MaxSeconds = 40;
        auto& path = Of<PathFollowingComponent>();
        path.Destination = goal;
        // If the flag were still set from an earlier walk, the loop would end before its first
        // frame and return 0.
        path.ReachedEndOfPath = false;
        float seconds = 0;
        for (; !path.ReachedEndOfPath && seconds < MaxSeconds; seconds += frame) {
            Of<BodyRotation>().Target = lookAt ? *lookAt : Paths().TryGetCurrentWaypoint(id).value_or(goal);
            Get<IBodyRotationSystem>().Update(id);
            Paths().Update(id);
            Play(frame);
        }
        return seconds;
    }
};

} // namespace bots
