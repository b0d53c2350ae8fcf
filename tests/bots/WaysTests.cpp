/*
 * Sends a player to random goals at three frame rates and measures how path following copes. Both
 * tests seed the random numbers, then in each trial set a destination, clear the end flag and play
 * frames with a callback that turns the body to the current waypoint and updates the path. The
 * first test checks how close to the goal the player stops, and the second prints how many trials
 * touched water or took long. Environment variables turn on traces or replace the point that the
 * player looks at.
 */
#include "bots/BotsInstaller.h"
#include "bots/navigation/PathFollowing.h"
#include "bots/steering/BodyRotation.h"
#include "core/random/RandomProvider.h"
#include "players/MovementMatch.h"

#include <fmt/core.h>

namespace bots {

namespace {

/// One player on the arena, led by path.
struct Walker : players::MovementMatch {
    explicit Walker(int framesPerSecond)
        : MovementMatch(framesPerSecond, core::RawInstaller::Install<RawBotsInstaller>) {}

    template <class T>
    T& Of() {
        return *Get<core::EntitiesContext>().Get<T>(id);
    }
};

// Adds up the straight stretches between neighbouring waypoints. Counting starts at 1 so that `i -
// 1` is valid, and a path with fewer than two points has length 0.
float LengthOf(const std::vector<Waypoint>& path) {
    float length = 0;
    for (size_t i = 1; i < path.size(); ++i) {
        length += path[i].distance(path[i - 1]);
    }
    return length;
}

} // namespace

class WaysAt : public testing::TestWithParam<int> {};
INSTANTIATE_TEST_SUITE_P(FramesPerSecond, WaysAt, testing::Values(30, 60, 144));

TEST_P(WaysAt, LeadAllOverTheArena) {
    // With a fixed seed the trial numbers in the output can be used again: a trial reported as
    // slow can be traced by passing its number in `R`.
    core::SeedProcess(1);
    Walker bot(GetParam());
    auto& ways = bot.Get<IPathFollowingSystem>();
    const NavMesh& mesh = *bot.Get<MapNavMesh>().Find();
    auto& path = bot.Of<PathFollowingComponent>();
    auto& rotation = bot.Of<BodyRotation>();
    rotation.RotationSpeed = 360;
    bot.Place({0, 0, -33}, 0);
    float metres = 0;
    float seconds = 0;
    for (int i = 0; i < 100; ++i) {
        // Each trial starts where the one before ended, so a player who gets stuck also affects
        // the trials after it.
        const core::Vector3 start = bot.Position();
        const core::Vector3 goal = mesh.RandomPlaceNear(bot.Position(), 100);
        const float length = LengthOf(mesh.FindPath(start, goal));
        path.Destination = goal;
        // Clears the result of the previous trial. Otherwise the loop below would not run, and the
        // check would measure the distance from the start.
        path.ReachedEndOfPath = false;
        float passed = 0;
        while (!path.ReachedEndOfPath && passed < 60) {
            bot.Play(bot.frame, {}, [&] {
                // There may be no waypoint yet, for example before a path is found. The body then
                // keeps its former target, but the path must still be updated.
                if (const auto waypoint = ways.TryGetCurrentWaypoint(bot.id)) {
                    rotation.Target = getenv("LOOK") ? core::Vector3(3,0,1) : *waypoint;
                    bot.Get<IBodyRotationSystem>().Update(bot.id);
                }
                ways.Update(bot.id);
                if (getenv("R") && atoi(getenv("R")) == i) fmt::print("{:.2f} {:.2f},{:.2f},{:.2f} v{:.1f},{:.1f} st{} wp{}/{} ({:.2f},{:.2f},{:.2f})\n", passed, bot.Position().x(), bot.Position().y(), bot.Position().z(), bot.Context().PlayerRigidbody->Velocity.x(), bot.Context().PlayerRigidbody->Velocity.z(), (int)bot.State(), path.CurrentWaypoint, path.CurrentPath.size(), ways.TryGetCurrentWaypoint(bot.id).value_or(core::Vector3()).x(), ways.TryGetCurrentWaypoint(bot.id).value_or(core::Vector3()).y(), ways.TryGetCurrentWaypoint(bot.id).value_or(core::Vector3()).z());
                // Being static, this keeps the last state between frames and also between trials,
                // so with `V` set a line appears only when the state changes.
                static auto last = bot.State();
                if (bot.State() != last) { last = bot.State(); if (getenv("V")) fmt::print("  {}: {:.2f}s state {} at {:.2f},{:.2f},{:.2f} v {:.1f} wp {} of {} \n", i, passed, (int)last, bot.Position().x(),bot.Position().y(),bot.Position().z(), bot.Speed(), path.CurrentWaypoint, path.CurrentPath.size()); }
            });
            passed += bot.frame;
        }
        // This also catches a player who ran out of the 60 seconds, as the loop ends without
        // arrival then.
        EXPECT_LT(bot.Position().distance(goal), 0.3f)
            << "from " << start.x() << ", " << start.y() << ", " << start.z() << " to " << goal.x() << ", " << goal.y()
            << ", " << goal.z() << " stands at " << bot.Position().x() << ", " << bot.Position().y() << ", "
            << bot.Position().z();
        // Allows one second plus a second for every 5 metres, so a path of 50 metres is slow after
        // 11 seconds. It is only printed and fails nothing.
        if (passed > 1 + length / 5) fmt::print("{} slow: {:.1f}s for {:.1f}m  ({},{},{})->({},{},{})\n",i, passed,length, start.x(),start.y(),start.z(),goal.x(),goal.y(),goal.z());
        metres += length;
        seconds += passed;
    }
    fmt::print("{:.0f} m in {:.0f} s\n", metres, seconds);
}

} // namespace bots
namespace bots {
TEST_P(WaysAt, Leaps) {
    core::SeedProcess(1);
    Walker bot(GetParam());
    auto& ways = bot.Get<IPathFollowingSystem>();
    auto& path = bot.Of<PathFollowingComponent>();
    auto& rotation = bot.Of<BodyRotation>();
    rotation.RotationSpeed = 360;
    int water = 0, late = 0, n = 0;
    for (int i = 0; i < 200; ++i) {
        // Odd trials start at x from 11 to 15 and aim for 5.9. Even ones start at x from -3 to 1
        // and aim for 6.1. Either way the goal lies 0.1 beyond x = 6 as seen from the start.
        const float side = i % 2 ? 1 : -1;
        bot.Place({6 + side * core::GlobalRandom().Next(5.0f, 9.0f), 0, core::GlobalRandom().Next(-22.0f, -15.0f)}, 0);
        // The last two of every four trials start within 0.5 of x = 6 instead, which gives short
        // ways.
        if (i % 4 >= 2) bot.Place({core::GlobalRandom().Next(5.5f, 6.5f), 0, core::GlobalRandom().Next(-20.0f, -17.0f)}, 0);
        ways.Stop(bot.id);
        path.Destination = core::Vector3{6 - side*0.1f , 0, core::GlobalRandom().Next(-20.0f, -17.0f)};
        path.ReachedEndOfPath = false;
        float passed = 0;
        bool wet = false;
        const auto at = bot.Position();
        while (!path.ReachedEndOfPath && passed < 20) {
            bot.Play(bot.frame, {}, [&] {
                if (const auto waypoint = ways.TryGetCurrentWaypoint(bot.id)) {
                    rotation.Target = getenv("LOOK") ? core::Vector3(3,0,1) : *waypoint;
                    if (getenv("LOOK")) rotation.Target = {0, 0, 0};
                    bot.Get<IBodyRotationSystem>().Update(bot.id);
                }
                ways.Update(bot.id);
            });
            if (getenv("T") && atoi(getenv("T")) == i) fmt::print("{:.2f} {:.2f},{:.2f},{:.2f} v{:.1f},{:.1f} st{} g{} wp{}/{} pend{}\n", passed, bot.Position().x(), bot.Position().y(), bot.Position().z(), bot.Context().PlayerRigidbody->Velocity.x(), bot.Context().PlayerRigidbody->Velocity.z(), (int)bot.State(), bot.Context().PlayerRigidbody->IsGrounded, path.CurrentWaypoint, path.CurrentPath.size(), path.IsPathPending);
            // One frame in water marks the whole trial, so a trial counts once however often the
            // player falls in.
            wet |= bot.State() == players::ECharacterState::Water;
            passed += bot.frame;
        }
        n++;
        water += wet;
        // Trials that hit the limit of 20 seconds count as late too.
        late += passed > 6;
        if (passed > 6) fmt::print("{} late\n", i);
        if (wet) fmt::print("{} wet from {:.1f},{:.1f} to {:.1f},{:.1f}\n", i, at.x(), at.z(), path.Destination.x(), path.Destination.z());
    }
    fmt::print("{} of {} wet, {} late\n", water, n, late);
}
}
