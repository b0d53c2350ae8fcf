/*
 * Checks that players get to their goals on the arena's navigation mesh and that the mesh itself
 * is right. Walker places a player, and its GoTo walks to a goal and returns the seconds this
 * took, which the tests compare with the length of the path. Tests that need to interfere on the
 * way set the Destination and then call Paths().Update before Play for each frame. The last tests
 * build a mesh from a tiny physics scene and load damaged data.
 */
#include "Walker.h"

#include "bots/navigation/MakeNavMesh.h"
#include "core/config/DataFolder.h"
#include "core/random/RandomProvider.h"
#include "physics/PhysWorld.h"

#include <fmt/core.h>

namespace bots {

// Each TEST_P below runs three times, and GetParam returns the frame rate for its Walker.
class PathsAtFrameRate : public testing::TestWithParam<int> {};
INSTANTIATE_TEST_SUITE_P(FramesPerSecond, PathsAtFrameRate, testing::Values(30, 60, 144));

/// Returns the length of a path in metres.
static float LengthOf(const std::vector<Waypoint>& path) {
    float length = 0;
    // Begins with the second corner, so a path with no corner or a single one has length 0.
    for (size_t corner = 1; corner < path.size(); ++corner) {
        length += path[corner].distance(path[corner - 1]);
    }
    return length;
}

TEST_P(PathsAtFrameRate, LetBotsCrossTheArenaWithoutGettingStuck) {
    // The goals are drawn from the global random numbers, so the seed makes each run walk the same
    // series.
    core::SeedProcess(1);
    struct Walk {
        const char* look;
        // Empty if the player looks where they are going.
        std::optional<core::Vector3> lookAt;
        float minSpeed; // metres per second; players are slower when walking sideways
    };
    for (const Walk& walk : {Walk{"ahead", {}, 6}, Walk{"at the middle of the map", core::Vector3(0, 1, 0), 4.5f}}) {
        Walker bot(GetParam());
        bot.Place({0, 0, -33}, 0);
        float metres = 0;
        float seconds = 0;
        for (int i = 0; i < 60; ++i) {
            const core::Vector3 start = bot.Position();
            const core::Vector3 goal = bot.Mesh().RandomPointNear(start, 100, core::GlobalRandom());
            const float length = LengthOf(bot.Mesh().FindPath(start, goal));
            const float passed = bot.GoTo(goal, walk.lookAt);
            EXPECT_LT(bot.Position().distance(goal), 0.5f);
            // Allows 2 seconds plus the path at 3 m/s: 30 m may take up to 12 s. This catches a
            // single walk that gets stuck, which the average below could hide.
            EXPECT_LT(passed, 2 + length / 3) << fmt::format("{} m from {}, {}, {} to {}, {}, {}", length, start.x(),
                                                             start.y(), start.z(), goal.x(), goal.y(), goal.z());
            metres += length;
            seconds += passed;
        }
        // Total length by total time, so long walks weigh more than short ones.
        EXPECT_GT(metres / seconds, walk.minSpeed);
        fmt::print("looking {}: {:.0f} m in {:.0f} s\n", walk.look, metres, seconds);
    }
}

TEST_P(PathsAtFrameRate, LeadOntoPlanksAndOffLedges) {
    Walker bot(GetParam());
    for (float shift = -1.5f; shift <= 1.5f; shift += 0.5f) { // so that the run-up starts at different angles
        for (const float side : {-1.0f, 1.0f}) {
            // Starts 8 m to either side of the goal, at x = 14 or x = -2. With a shift of -1.5 the
            // run-up leads from z = -21.5 to z = -19.25, and with 0 it is straight.
            bot.Place({6 - side * 8, 0, -18.5f + 2 * shift}, 0);
            EXPECT_LT(bot.GoTo({6, 0, -18.5f + shift / 2}), 3.5f) << "onto the plank over the pool";
        }
        // Starts 3 m above the goal and about 11 m away from it, so the time limit leaves little
        // room for a detour.
        bot.Place({-20, 3, -6.5f + shift}, 0);
        EXPECT_LT(bot.GoTo({-8.7f, 0, -4}), 3.5f) << "off the gallery";
    }
    bot.Place({-1.5f, 3, 12}, 0);
    EXPECT_LT(bot.GoTo({9, 0, 17}), 5) << "off a wall, although the path begins almost straight below the player";
}

TEST(Paths, DisplacedPlayersFindNewPaths) {
    Walker bot;
    bot.Place({0, 0, -33}, 0);
    auto& path = bot.Of<PathFollowingComponent>();
    path.Destination = {0, 3, 0};
    for (int i = 0; i < 300; ++i) {
        // The path has to be updated before the frame is played, because it decides how the player
        // moves in it.
        bot.Paths().Update(bot.id);
        bot.Play(bot.frame);
        // After 121 of the 300 frames, the player is moved far off the path. The remaining frames
        // and GoTo have to lead on from there.
        if (i == 120) {
            bot.Get<players::IPlayersSpawner>().PlacePlayerToPosition(bot.id, {20, 0, 0}, core::Quaternion());
        }
    }
    EXPECT_LT(bot.GoTo({0, 3, 0}), 15);
}

TEST(Paths, BlockedPlayersStepBackNowAndThen) {
    Walker bot;
    const core::Vector3 start(0, 0, -33);
    bot.Place(start, 0);
    bot.Of<PathFollowingComponent>().Destination = {0, 0, -20};
    int back = 0; // frames in which the player steps back
    int frames = 0;
    for (; frames < 600; ++frames) {
        bot.Paths().Update(bot.id);
        bot.Play(bot.frame);
        // The goal lies towards positive z, so a negative impulse means a step back.
        back += bot.Context().PlayerRigidbody->MoveImpulse.z() < 0;
        // Undoes the movement of each frame, which has the same effect as an obstacle that never
        // gives way.
        bot.Get<players::IPlayersSpawner>().PlacePlayerToPosition(bot.id, start, core::Quaternion::getIdentity());
    }
    // Of 600 frames, more than 60 and fewer than 200 have to be steps back: enough to get free,
    // but mostly forwards.
    EXPECT_GT(back, frames / 10);
    EXPECT_LT(back, frames / 3);
}

TEST(Paths, AreReadyInTheNextFrameUnlessCancelled) {
    Walker bot;
    IPathBuilder& builder = *bot.Of<PathFollowingComponent>().PathBuilder;
    std::vector<std::string> answers;
    const auto ask = [&](const char* name) {
        // The name is captured by value because the answer comes after ask has returned, when its
        // parameter no longer exists.
        builder.BuildPath({0, 0, -33}, {0, 3, 0}, [&, name](const std::vector<Waypoint>& path) {
            EXPECT_GT(path.size(), 2u);
            answers.push_back(name);
        });
    };
    ask("first");
    EXPECT_FALSE(builder.IsDone());
    // Replaces the first request, whose callback is then never called.
    ask("second");
    EXPECT_TRUE(answers.empty());
    bot.Play(bot.frame);
    EXPECT_EQ(answers, std::vector<std::string>{"second"});
    EXPECT_TRUE(builder.IsDone());

    ask("third");
    builder.CancelPathBuilding();
    // Cancelling takes effect at once, without waiting for a frame, and the third answer must not
    // arrive later either.
    EXPECT_TRUE(builder.IsDone());
    bot.Play(0.1f);
    EXPECT_EQ(answers.size(), 1u);
}

TEST(Paths, CanBeFollowedAtLowFrameRates) {
    core::SeedProcess(11); // with this seed, players would circle one of the goals if they didn't stop to turn
    // At 10 frames per second, a player running at 6 m/s covers 0.6 m between two decisions and
    // can easily overshoot a corner.
    for (const int framesPerSecond : {10, 15, 20}) {
        Walker bot(framesPerSecond);
        bot.Place({0, 0, -33}, 0);
        for (int i = 0; i < 20; ++i) {
            const core::Vector3 goal = bot.Mesh().RandomPointNear(bot.Position(), 15, core::GlobalRandom());
            // The time limit depends on the length of the path, which may lead around walls.
            const float length = LengthOf(bot.Mesh().FindPath(bot.Position(), goal));
            EXPECT_LT(bot.GoTo(goal), 10 + length) << framesPerSecond;
        }
    }
}

TEST(Paths, EndAtTheGivenDistanceFromTheGoal) {
    Walker bot;
    bot.Place({0, 0, -33}, 0);
    auto& path = bot.Of<PathFollowingComponent>();
    path.EndReachedDistance = 2;
    const core::Vector3 goal(0, 0, -28);
    bot.GoTo(goal);
    // The player stops at the first chance within reach of the 2 m, so anything from 1.95 to 2.25
    // m is accepted.
    EXPECT_NEAR(bot.Position().distance(goal), 2.1f, 0.15f);
    EXPECT_TRUE(bot.Paths().AtDestinationPoint(bot.id));
    EXPECT_TRUE(bot.Paths().IsDestinationReached(bot.id));
    // Both answers have to follow the new destination immediately, before any update of the path.
    path.Destination = {0, 0, -20};
    EXPECT_FALSE(bot.Paths().AtDestinationPoint(bot.id));
    EXPECT_FALSE(bot.Paths().IsDestinationReached(bot.id));
}

TEST(NavMesh, KnowsWhichPlacesCanBeReached) {
    Walker bot;
    bot.Place({0, 0, -33}, 0);
    struct Place {
        const char* what;
        core::Vector3 point;
        bool isReached;
    };
    for (const Place& place :
         {Place{"the middle of a large floor", {-20, 0, -30}, true}, Place{"the bridge", {0, 3, 0}, true},
          Place{"a sniper position", {20, 5, 15}, true}, Place{"the top of a low crate", {-1, 1.2f, -24}, true},
          Place{"the air above the yard", {-20, 2.5f, -30}, false}, Place{"the floor of a pool", {4, -3, -18}, false},
          Place{"the top of the walls", {-24.5f, 16, 0}, false}}) {
        EXPECT_EQ(bot.Paths().CanReachPoint(bot.id, place.point), place.isReached) << place.what;
    }
    for (const float radius : {0.5f, 3.0f, 20.0f}) {
        for (int i = 0; i < 50; ++i) {
            const core::Vector3 point = bot.Paths().GetNearestReachableRandomPoint(bot.id, radius);
            // The small allowance is for points that the mesh places slightly off the exact
            // radius.
            EXPECT_LE(point.distance(bot.Position()), radius + 0.03f);
            EXPECT_TRUE(bot.Paths().CanReachPoint(bot.id, point));
        }
    }
}

TEST(NavMesh, IsBuiltFromAllSolidObjects) {
    physics::PhysMeshInfo floor{.Name = "floor", .MeshId = physics::ParseGuid("00000000-0000-0000-0000-000000000001")};
    floor.Vertices = {{-10, 0, -10}, {-10, 0, 10}, {10, 0, 10}, {10, 0, -10}};
    floor.Indices = {0, 1, 2, 0, 2, 3}; // clockwise, seen from above
    physics::PhysSceneInfo scene;
    scene.PhysMeshInfos.Add(floor.MeshId, floor);
    for (int32_t id = 1; id <= 3; ++id) {
        scene.Transforms.push_back({.InsideId = {id}, .IsStatic = true});
    }
    // A floor of 20 by 20 m, a solid sphere of radius 3 in its middle and a large box that is only
    // a trigger. If triggers counted as solid, the box would block the way across.
    scene.Colliders = {{.TransformId = {1}, .Shape = physics::PhysColliderMeshInfo{floor.MeshId}},
                       {.TransformId = {2}, .Shape = physics::PhysColliderSphereInfo{{0, 0, 0}, 3}},
                       {.TransformId = {3}, .IsTrigger = true, .Shape = physics::PhysColliderBoxInfo{{}, {20, 9, 9}}}};
    physics::RawPhysSettings settings;
    settings._layers = {1};
    physics::PhysWorldBullet world(settings);
    world.AddPhysComponents(scene, world.AddScene(scene), core::EntityId::Null);

    const core::Vector3 start(-8, 0, 0);
    physics::PhysSceneInfo bare = scene;
    // Keeps only the floor, for comparison: without the sphere the path is a straight line with
    // just its start and its end.
    bare.Transforms.resize(1);
    bare.Colliders.resize(1);
    physics::PhysWorldBullet plain(settings);
    plain.AddPhysComponents(bare, plain.AddScene(bare), core::EntityId::Null);
    EXPECT_EQ(NavMesh(MakeNavMesh(plain, std::array{start}, {})).FindPath(start, {8, 0, 0}).size(), 2u);

    const NavMesh mesh(MakeNavMesh(world, std::array{start}, {}));
    const std::vector<Waypoint> path = mesh.FindPath(start, {8, 0, 0});
    ASSERT_GT(path.size(), 2u);
    for (const Waypoint& waypoint : path) {
        // The sphere is centred on the origin, so a corner's length is its distance from the
        // centre and has to exceed the radius.
        EXPECT_GT(waypoint.length(), 3) << "around the sphere";
    }
    // The floor ends at x = 10, so a start at x = 15 has no ground below it.
    EXPECT_THROW(MakeNavMesh(world, std::array{core::Vector3(15, 0, 0)}, {}), core::ArgumentError)
        << "outside the floor";
}

TEST(NavMesh, RejectsDamagedData) {
    const core::ConsoleConfigReader records(core::DataPath("Configs"));
    const auto stored = records.GetRawData("Arena", NavMesh::ConfigKindFolder);
    std::vector<uint8_t> bytes(stored.begin(), stored.end());
    // Flips a single bit in a copy, while the stored bytes stay intact for the next check.
    bytes[bytes.size() / 2] ^= 1;
    EXPECT_THROW(NavMesh{bytes}, core::FormatError);
    // Two bytes are too short even for the checksum of four bytes.
    EXPECT_THROW(NavMesh{stored.first(2)}, core::FormatError);
    EXPECT_THROW(NavMesh{{}}, core::FormatError);
    EXPECT_THROW(NavMesh{std::vector<uint8_t>(4)}, core::FormatError)
        << "four zeros are the valid checksum of empty data";
}

} // namespace bots
