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
        const core::Vector3 start = bot.Position();
        const core::Vector3 goal = mesh.RandomPlaceNear(bot.Position(), 100);
        const float length = LengthOf(mesh.FindPath(start, goal));
        path.SetDestination(goal);
        path.ReachedEndOfPath = false;
        float passed = 0;
        while (!path.ReachedEndOfPath && passed < 60) {
            bot.Play(bot.frame, {}, [&] {
                if (const auto waypoint = ways.TryGetCurrentWaypoint(bot.id)) {
                    rotation.Target = *waypoint;
                    bot.Get<IBodyRotationSystem>().Update(bot.id);
                }
                ways.Update(bot.id);
            });
            passed += bot.frame;
        }
        EXPECT_LT(bot.Position().distance(goal), 0.3f)
            << "from " << start.x() << ", " << start.y() << ", " << start.z() << " to " << goal.x() << ", " << goal.y()
            << ", " << goal.z() << " stands at " << bot.Position().x() << ", " << bot.Position().y() << ", "
            << bot.Position().z();
        if (passed > 1 + length / 5) fmt::print("{} slow: {:.1f}s for {:.1f}m  ({},{},{})->({},{},{})\n",i, passed,length, start.x(),start.y(),start.z(),goal.x(),goal.y(),goal.z());
        metres += length;
        seconds += passed;
    }
    fmt::print("{:.0f} m in {:.0f} s\n", metres, seconds);
}

} // namespace bots
