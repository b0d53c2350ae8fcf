/*
 * Checks battle royale from the course of the airplane to the result of the last fight. The
 * planner is a plain calculation, so its legs are compared with positions, speeds and times worked
 * out by hand. The other tests run a whole StandaloneMatch frame by frame: one waits for the first
 * player to appear and compares the moment and the direction of the jump, the other removes health
 * directly and asks for the results once the match is over.
 */
#include "core/math/Angles.h"
#include "core/math/QuaternionUtility.h"
#include "match/DebugCommandHandler.h"
#include "match/host/StandaloneMatch.h"
#include "match/modes/royale/Flight.h"
#include "match/states/GameOver.h"
#include "physics/PhysTransform.h"

#include <gtest/gtest.h>

namespace match {

using core::Vector3;

// Compares by distance, because the course comes from angles and carries small rounding errors.
static void ExpectNear(const Vector3& found, const Vector3& expected) {
    EXPECT_LT(found.distance(expected), 0.01f)
        << found.x() << ", " << found.y() << ", " << found.z() << " for " << expected.x() << ", " << expected.z();
}

TEST(AirplanePlanner, PlansAStraightCourseAcrossTheZone) {
    // With start 0 the airplane flies towards negative x through a centre at x = 10. It reaches
    // the zone at 10 + 200 = 210, having begun 100 earlier at 310, leaves it at 10 - 200 = -190
    // and ends 200 further on. The speeds are 100 / 5 = 20, 400 / 25 = 16 and 200 / 5 = 40. Height
    // replaces the centre's y, so 99 must not show up in a position.
    const AirplaneSettings wide{.ApproachTime = 5,
                                .DropTime = 25,
                                .Center = {10, 99, 0},
                                .Height = 50,
                                .Approach = 100,
                                .DropZone = 200,
                                .SelectionRadius = 100,
                                .RandomRange = 30};
    AirplaneSettings still = wide;
    // The speeds would be divisions by zero here, and 0 is expected instead, while the positions
    // stay the same.
    still.ApproachTime = still.DropTime = 0;
    AirplaneSettings exact = wide;
    exact.RandomRange = -5;
    AirplaneSettings narrow = wide;
    // The zone now spans 10 + 60 = 70 to 10 - 60 = -50, which gives a drop speed of 120 / 25 =
    // 4.8. The approach and the last leg keep their lengths of 100 and 200.
    narrow.DropZone = 60; // smaller than SelectionRadius, and used instead of it
    const struct {
        const char* name;
        AirplaneSettings settings;
        float start;
        float offset;
        Vector3 ahead;
        std::array<Vector3, 4> positions; // begin, drop, takeoff, end
        std::array<float, 3> speeds;      // of approach, drop and takeoff
        // Counted from the start of the flight, not per leg: 5, then 5 + 25 = 30, then 30 + 5 =
        // 35.
        std::array<float, 3> times;
    } rows[] = {
        {"straight",
         wide,
         0,
         30,
         {-1, 0, 0},
         {{{310, 50, 0}, {210, 50, 0}, {-190, 50, 0}, {-390, 50, 0}}},
         {20, 16, 40},
         {5, 30, 35}},
        {"any odd multiple of the range",
         wide,
         90,
         -90,
         {0, 0, -1},
         {{{10, 50, 300}, {10, 50, 200}, {10, 50, -200}, {10, 50, -400}}},
         {20, 16, 40},
         {5, 30, 35}},
        {"without a range",
         exact,
         0,
         3,
         {-1, 0, 0},
         {{{310, 50, 0}, {210, 50, 0}, {-190, 50, 0}, {-390, 50, 0}}},
         {20, 16, 40},
         {5, 30, 35}},
        {"without time",
         still,
         0,
         30,
         {-1, 0, 0},
         {{{310, 50, 0}, {210, 50, 0}, {-190, 50, 0}, {-390, 50, 0}}},
         {0, 0, 0},
         {0, 0, 0}},
        {"in a small zone",
         narrow,
         0,
         30,
         {-1, 0, 0},
         {{{170, 50, 0}, {70, 50, 0}, {-50, 50, 0}, {-250, 50, 0}}},
         {20, 4.8f, 40},
         {5, 30, 35}},
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(row.name);
        const auto legs = CalculateStates(row.settings, row.start, row.offset);
        for (const AirplaneLeg& leg : legs) {
            ExpectNear(leg.Orientation, row.ahead);
        }
        ExpectNear(legs[0].Position, row.positions[0]);
        // Leg 0 shares its position with leg 1, so the four positions belong to legs 1 to 4.
        for (size_t i = 0; i < 4; ++i) {
            EXPECT_EQ(legs[i + 1].Id, static_cast<EAirplaneState>(i + 1));
            ExpectNear(legs[i + 1].Position, row.positions[i]);
        }
        for (size_t i = 0; i < 3; ++i) {
            EXPECT_NEAR(legs[i + 1].Speed, row.speeds[i], 0.001f);
            EXPECT_FLOAT_EQ(legs[i + 1].Time, row.times[i]);
        }
    }

    // The airplane enters the circle around the centre at 0 degrees, and leaves it at 150 degrees instead of 180.
    const auto turned = CalculateStates(wide, 0, 60);
    constexpr float Cos15 = 0.9659258f;
    constexpr float Sin15 = 0.2588190f;
    // The chord runs from (110, 0) to about (-76.6, 50) in x and z, which is 15 degrees off the
    // straight line.
    ExpectNear(turned[1].Orientation, {-Cos15, 0, Sin15});
    // The zone's edge lies 200 - 100 = 100 before the entry to the circle, measured back along the
    // turned course.
    ExpectNear(turned[2].Position, Vector3(110, 50, 0) + Vector3(Cos15, 0, -Sin15) * 100);
}

/// The rules of the airdrop must not depend on a display, so the test runs without one.
TEST(Airdrop, BeginsWhenTheLocalPlayerJumpsOrAtTheEdgeOfTheZone) {
    struct Word {
        float second; // since the start of the flight
        float turn;
        bool isSaid = false;
    };
    struct {
        const char* name;
        bool hasPerson;
        std::vector<Word> words;
        float second; // when the first player jumps
        float turn;
    } rows[] = {{"only bots: at the start of the zone", false, {}, 4.5f, 0},
                {"no command: at the end of the zone", true, {}, 13.5f, 0},
                {"at the first command", true, {{1, 90}, {1.1f, 0}}, 1, 90},
                {"command before the flight: ignored", true, {{-1, 90}}, 13.5f, 0}};
    for (auto& row : rows) {
        SCOPED_TRACE(row.name);
        StandaloneMatch match(GameModeHelper::GetFirstMatch(game::EGameMode::BattleRoyale, game::EScene::BattleRoyale),
                              {.HasLocalPlayer = row.hasPerson});
        // The zone lasts from 4.5 to 4.5 + 9 = 13.5 seconds of flight, the two moments expected in
        // the rows without an effective command.
        match.Get<AirplaneSettings>().ApproachTime = 4.5f;
        match.Get<AirplaneSettings>().DropTime = 9;
        DebugCommandHandler door(match.Container());
        const auto& flight = match.Get<Flight>();
        float second = 0;
        // The limit lies well beyond 13.5, so a jump that doesn't happen ends the loop instead of
        // hanging the test.
        while (match.Players().empty() && second < 20) {
            match.Frame();
            // Negative before the flight, which is how the command at -1 gets sent one second
            // ahead of it.
            second = flight.IsFlying() ? second + StandaloneMatch::FrameSeconds : -flight.SecondsToStart();
            for (Word& word : row.words) {
                // The time is tested first, so a command is marked as said only when it is due,
                // and it is sent once.
                if (second >= word.second && !std::exchange(word.isSaid, true)) {
                    door.Do(JumpOutCommand{word.turn});
                }
            }
        }
        EXPECT_NEAR(second, row.second, 0.1f);
        const auto& body = *match.Get<core::EntitiesContext>().Get<physics::PhysTransform>(match.Players().at(0));
        const auto yaw = [](const core::Quaternion& turn) {
            return core::QuaternionUtility::GetYawPitchRollDeg(turn).y();
        };
        // The turn is relative to the airplane's heading. DeltaAngle keeps the comparison right
        // where the two yaws lie on either side of a full circle.
        EXPECT_NEAR(core::DeltaAngle(yaw(flight.Rotation()), yaw(body.Rotation())), row.turn, 0.1f);
    }
}

TEST(BattleRoyaleRound, IsADrawIfTheLastTwoPlayersDieTogether) {
    StandaloneMatch match(GameModeHelper::GetFirstMatch(game::EGameMode::BattleRoyale, game::EScene::BattleRoyale),
                          {.HasLocalPlayer = false});
    match.Play(20); // until everyone has jumped out
    // A copy of the ids, so that the indices still mean the same players after the deaths.
    const std::vector<core::EntityId> players = match.Players();
    // The first pass kills everyone from index 2 on and leaves two alive. The second pass kills
    // those two before the same frame, so neither outlives the other.
    for (const size_t living : {2, 0}) {
        for (size_t i = living; i < players.size(); ++i) {
            match.Get<players::ICharacterDatabase>().Get(players[i])->Health = 0;
        }
        match.Frame();
    }
    match.Play(4);
    EXPECT_TRUE(match.IsOver()) << "no enemies are left";
    const auto result = [&](size_t i) { return match.Get<IGameOverController>().ResultOf(players.at(i), {}); };
    EXPECT_EQ(result(0), ERoundResult::Draw);
    EXPECT_EQ(result(1), ERoundResult::Draw);
    EXPECT_EQ(result(2), ERoundResult::Lose);
}

} // namespace match
