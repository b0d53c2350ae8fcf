/*
 * Checks the parts of bot movement one at a time on a Walker: steering to a destination, testing
 * whether a step is free, turning the body and choosing attack points. Steering and turning are
 * driven alike: the test writes a request into a component, calls Update of the system and then
 * plays one frame before it reads the outcome. Yaw 0 looks along +z and yaw 90 along +x, so yaw
 * grows to the right.
 */
#include "Walker.h"

#include "bots/aiming/AiAiming.h"
#include "bots/steering/EnvironmentPointsHelper.h"
#include "bots/steering/Steering.h"
#include "core/math/Angles.h"

namespace bots {

TEST(Steering, GoesStraightToTheDestinationWhicheverWayTheBotLooks) {
    Walker bot;
    auto& steering = bot.Get<ISteeringSystem>();
    for (const float yaw : {0.0f, 45.0f, 100.0f, 180.0f}) {
        bot.Place({-20, 0, -33}, yaw);
        bot.Of<AiSteering>().Destination = {-16, 0, -30};
        float seconds = 0;
        // The way is 5 metres long, 4 along x and 3 along z, so arriving within 2 seconds leaves
        // little time for a detour. The limit of 5 seconds ends the loop if the bot does not
        // arrive.
        for (; !steering.IsDestinationReached(bot.id) && seconds < 5; seconds += bot.frame) {
            steering.Update(bot.id);
            bot.Play(bot.frame);
        }
        EXPECT_LT(seconds, 2) << yaw;
    }
}

TEST(Steering, ProposesOnlyWalkableSteps) {
    struct Step {
        const char* what;
        core::Vector3 from;
        core::Vector3 direction;
        float distance;
        bool isFree;
    };
    Walker bot;
    for (int yaw = 0; yaw < 360; yaw += 30) { // the floor itself must not count as an obstacle
        // The place changes with the angle, from x = 0 to x = 11, so twelve spots of the floor are
        // tried.
        bot.Place({static_cast<float>(yaw) / 30, 0, -33}, static_cast<float>(yaw));
        EXPECT_TRUE(bot.Get<ISteeringSystem>().TryMoveTo(bot.id, {1, 0, 0}, 1)) << yaw;
    }
    // The first step ends at x = -22 and is free; the second would end at x = -23.3, too close to
    // the wall.
    for (const Step& step : {Step{"towards a wall, with enough room", {-20, 0, -33}, {-1, 0, 0}, 2, true},
                             Step{"up to the wall", {-21, 0, -33}, {-1, 0, 0}, 2.3f, false},
                             Step{"over the edge of the pool", {1, 0, -18}, {1, 0, 0}, 2, false}}) {
        bot.Place(step.from, 90);
        // TryMoveTo takes directions relative to the view, z being forward and x to the right.
        // World (-1, 0, 0) becomes (0, 0, -1), a step backwards.
        const core::Vector3 relative(-step.direction.z(), 0, step.direction.x()); // the bot faces +x
        const auto end = bot.Get<ISteeringSystem>().TryMoveTo(bot.id, relative, step.distance);
        ASSERT_EQ(end.has_value(), step.isFree) << step.what;
        if (end) {
            EXPECT_TRUE(physics::IsNear(*end, step.from + step.direction * step.distance, 0.05f)) << step.what;
        }
    }
}

TEST(BodyRotation, TurnsTheShorterWayAndStartsSlowly) {
    struct Turn {
        const char* what;
        BodyRotation rotation;
        core::Vector3 offset; // aim correction
        core::Vector2 look;   // view direction in degrees, one frame after looking straight ahead
    };
    Walker bot;
    // A turn from rest begins at 70 degrees per second, so this is the angle covered in the first
    // frame.
    const float step = 70 * bot.frame;
    const core::Vector3 feet(0, 0, -33);
    // For the target on the left, that way is 101 degrees and the other 259; yaw wraps at 0, hence
    // 360 - step. The small turn is atan(0.1 / 8), about 0.7 degrees and less than one step. A
    // speed of 1e4 completes the turn within the frame, so the error angle and the aim correction
    // show in full.
    for (const Turn& turn :
         {Turn{"right", {.Target = feet + core::Vector3(5, 0, 0), .RotationSpeed = 160}, {}, {step, 0}},
          Turn{"left", {.Target = feet + core::Vector3(-5, 0, -1), .RotationSpeed = 160}, {}, {360 - step, 0}},
          Turn{"up", {.Target = feet + core::Vector3(0, 5, 5), .RotationSpeed = 160}, {}, {0, step}},
          Turn{"a small turn in a single frame",
               {.Target = feet + core::Vector3(0.1f, 0, 8), .RotationSpeed = 160},
               {},
               {0.7f, 0}},
          Turn{"past the target",
               {.Target = feet + core::Vector3(0, 0, 5), .RotationSpeed = 1e4f, .ErrorAngle = 7},
               {},
               {7, 0}},
          Turn{"ignoring a negative error",
               {.Target = feet + core::Vector3(0, 0, 5), .RotationSpeed = 160, .ErrorAngle = -7},
               {},
               {0, 0}},
          Turn{"with an aim correction",
               {.Target = feet + core::Vector3(0, 0, 5), .RotationSpeed = 1e4f},
               {-3, 2, 0},
               {2, 3}},
          Turn{"without a direction", {.Target = feet, .RotationSpeed = 160}, {}, {0, 0}}}) {
        bot.Place(feet, 0);
        bot.Of<players::Body>().Look = {};
        // Replacing the whole component also drops what the previous row left in it, so each turn
        // starts from rest.
        bot.Of<BodyRotation>() = turn.rotation;
        // The y of the offset adds to yaw and its x, negated, to pitch: {-3, 2, 0} gives {2, 3}.
        bot.Of<AiAiming>().AimLookOffset = turn.offset;
        bot.Get<IBodyRotationSystem>().Update(bot.id);
        bot.Play(bot.frame);
        EXPECT_NEAR(bot.Of<players::Body>().Look.x, turn.look.x, 0.05f) << turn.what;
        EXPECT_NEAR(bot.Of<players::Body>().Look.y, turn.look.y, 0.05f) << turn.what;
    }
    // The height of 9 does not matter, and the angle has no sign: a target on the left gives 90,
    // not -90.
    EXPECT_NEAR(bot.Get<IBodyRotationSystem>().GetHAngleToTarget(bot.id, feet + core::Vector3(-5, 9, 0)), 90, 0.1f);
}

TEST(BodyRotation, AcceleratesAndSlowsDownAtAnyFrameRate) {
    for (const int framesPerSecond : {30, 60, 144}) {
        Walker bot(framesPerSecond);
        const core::Vector3 feet(0, 0, -33);
        bot.Place(feet, 0);
        bot.Of<players::Body>().Look = {};
        auto& rotation = bot.Of<BodyRotation>();
        // Almost straight behind but slightly to the right, so the turn is close to 180 degrees
        // and still has a definite direction.
        rotation = {.Target = feet + core::Vector3(0.01f, 0, -5), .RotationSpeed = 240};
        float last = 0; // degrees per second
        float seconds = 0;
        while (!rotation.IsRotationComplete && seconds < 5) {
            const float before = bot.Of<players::Body>().Look.x;
            bot.Get<IBodyRotationSystem>().Update(bot.id);
            bot.Play(bot.frame);
            const float speed = core::DeltaAngle(before, bot.Of<players::Body>().Look.x) / bot.frame;
            // exchange returns the speed of the previous frame and stores the current one. The
            // permitted change is the starting speed plus 2000 degrees per second squared over one
            // frame: about 103 at 60 frames per second, 137 at 30.
            EXPECT_LT(std::abs(speed - std::exchange(last, speed)), 70 + 2000 * bot.frame) << framesPerSecond;
            seconds += bot.frame;
        }
        // Half a turn at 240 degrees per second takes 0.75 seconds. Speeding up and slowing down
        // may add about 0.1, at each of the frame rates.
        EXPECT_NEAR(seconds, 180 / 240.0f + 0.1f, 0.07f) << framesPerSecond;
    }
}

TEST(BodyRotation, StartsSlowlyWhenItTurnsBack) {
    Walker bot;
    const core::Vector3 feet(0, 0, -33);
    bot.Place(feet, 0);
    bot.Of<players::Body>().Look = {};
    auto& rotation = bot.Of<BodyRotation>();
    rotation = {.Target = feet + core::Vector3(5, 0, -1), .RotationSpeed = 240};
    const auto turn = [&] {
        const float before = bot.Of<players::Body>().Look.x;
        bot.Get<IBodyRotationSystem>().Update(bot.id);
        bot.Play(bot.frame);
        return core::DeltaAngle(before, bot.Of<players::Body>().Look.x) / bot.frame;
    };
    // Brings the turn to full speed while the target, at yaw 101, is still well ahead, so that
    // slowing down has not begun.
    for (int frame = 0; frame < 15; ++frame) {
        turn();
    }
    ASSERT_NEAR(turn(), 240, 1);
    rotation.Target = feet + core::Vector3(-5, 0, 0);
    // The speed goes from 240 straight to the starting speed in the other direction, with no
    // frames spent on braking.
    EXPECT_NEAR(turn(), -70, 1);
}

TEST(AttackPoints, AreBesideTheTargetIfItSeesTheBotAndOtherwiseBehindIt) {
    Walker target;
    auto& points = target.Get<IEnvironmentPointsHelper>();
    target.Place({0, 0, -30}, 0);
    auto& entities = target.Get<core::EntitiesContext>();
    const core::EntityId bot = target.Get<players::IPlayersSpawner>().Spawn({.Id = 2, .Skin = "Player"}, {}, {});
    auto& transform = *entities.Get<physics::PhysTransform>(bot);

    // In front of the target, which looks along +z. Either side is a valid answer, hence the
    // absolute value of x.
    transform.SetPosition({0, 0, -25});
    const core::Vector3 point = points.GetBestAttackPoint(bot, target.id, 2, 45);
    EXPECT_NEAR(std::abs(point.x()), 2, 0.01f);
    EXPECT_NEAR(point.z(), -30, 0.01f);
    // One place beside the target and one behind it; both have to give the same point, 2 metres
    // behind the target's back.
    for (const core::Vector3& from : {core::Vector3(5, 0, -30), core::Vector3(0, 0, -35)}) {
        transform.SetPosition(from);
        EXPECT_TRUE(physics::IsNear(points.GetBestAttackPoint(bot, target.id, 2, 45), {0, 0, -32}, 0.01f));
    }
    // The point is random, so many are drawn. The bounds leave 0.01 for rounding.
    for (int i = 0; i < 20; ++i) {
        const float distance = points.GetRandomPointInAnnulus(bot, 3, 5).distance(transform.Position());
        EXPECT_TRUE(distance > 2.99f && distance < 5.01f) << distance;
    }
}

} // namespace bots
