/*
 * Plays short simulated matches between a bot and an enemy and checks how well the bot aims. Aimer
 * places the two players and sets the bot's aiming values. Its Aim hands the enemy's position to
 * the aiming and body rotation components, updates both systems and plays one frame; IsOnTarget
 * then casts a ray along the resulting aim. The first test counts hits for the configured models,
 * while the others look at error timing, immediate aiming, delayed correction and the aiming cone.
 * Tests that need another target than the enemy's position update the systems themselves, because
 * Aim overwrites both targets.
 */
#include "bots/BotMatch.h"
#include "bots/aiming/AiAiming.h"
#include "bots/steering/BodyRotation.h"
#include "core/config/ConsoleConfigReader.h"
#include "core/config/DataFolder.h"
#include "core/math/LayerMaskApi.h"
#include "core/math/QuaternionUtility.h"
#include "core/math/VectorUtility.h"
#include "core/random/RandomProvider.h"
#include "physics/queries/IPhysAPI.h"
#include "players/bodies/Body.h"
#include "players/input/PlayerInput.h"

#include <fmt/format.h>

namespace bots {

namespace {

/// A bot that aims along the x axis at an enemy.
struct Aimer : BotMatch {
    // With a distance of 10, the bot stands at x = -18 and the enemy at x = -8, on the same z. The
    // values below replace those in the bot's components, so a test that wants different ones must
    // set them after construction.
    explicit Aimer(const AiProperties& properties, float distance) : BotMatch(properties) {
        Put(bot, {-18, 0, -33});
        Put(enemy, {distance - 18, 0, -33});
        Play(0.5f);
        auto& aiming = Of<AiAiming>(bot);
        aiming.AimingErrorAngle = properties.AimingErrorAngle;
        // This is an interval in seconds, not a rate: a larger value keeps the same error for
        // longer.
        aiming.AimingErrorUpdateFrequency = 1;
        aiming.AimingReaction = properties.AimingReaction;
        aiming.AimingSpeed = properties.AimingSpeed;
        Of<BodyRotation>(bot).RotationSpeed = properties.RotationToTargetSpeed;
    }

    void Put(core::EntityId player, const core::Vector3& feet) {
        Get<players::IPlayersSpawner>().PlacePlayerToPosition(player, feet,
                                                              core::QuaternionUtility::RotationAxisDeg({0, 1, 0}, 90));
    }
    /// Makes the bot aim for one frame. The enemy runs and turns round regularly, or stands still if `frame` is 0.
    void Aim(int frame = 0) {
        if (frame > 0) {
            // The side changes every 45 frames: frames 1 to 44 give 0.6, 45 to 89 give -0.6, and
            // 90 starts again with 0.6.
            const float side = (frame / 45) % 2 == 0 ? 0.6f : -0.6f;
            Get<players::IPlayerInputHandler>().SetMoveInput(enemy, {side, 0}, Frame);
        }
        // This is the position of the enemy's feet; the aiming system adds the aim height itself.
        // It is read before the frame is played, so a running enemy has moved on by the time the
        // hit is checked.
        Of<AiAiming>(bot).Target = Of<BodyRotation>(bot).Target = Of<physics::PhysTransform>(enemy).Position();
        Get<IAiAimingSystem>().Update(bot);
        Get<IBodyRotationSystem>().Update(bot);
        Play(Frame);
    }
    // A hit on a hitbox counts only if its collider belongs to the enemy. Call it after a frame
    // has been played, since it reads the aim stored in the body.
    bool IsOnTarget() {
        const core::Ray& aim = Of<players::Body>(bot).Aim;
        physics::RaycastHitResult hit;
        return Get<physics::IPhysAPI>().Raycast(aim.Origin, aim.Direction, hit, 100,
                                                core::LayerMaskApi::GetMask({"Body Hitboxes"}), false,
                                                Of<players::Body>(bot).HitColliders) &&
               hit.collider->GetId() == enemy;
    }
};

} // namespace

// Also prints how often each model's aim is on target, for a standing player and one who runs back and forth.
TEST(BotAiming, BetterBotsAreOnTargetMoreOften) {
    constexpr float Distances[] = {4, 10, 20, 30};
    const core::ConsoleConfigReader records(core::DataPath("Configs"));
    // The title has 11 characters and so overflows its width of 10, which matches the 11 used for
    // the model names below. The other columns are 17 wide in the header and the rows.
    std::string table = fmt::format("{:<10}", "% on target");
    for (const char* target : {"standing", "running"}) {
        for (const float distance : Distances) {
            table += fmt::format("{:>12} {:2} m", target, distance);
        }
    }
    // Models are compared in database order, so they must be listed from worst to best. A tie
    // fails too, and the first model needs at least one hit.
    int previousHits = 0;
    core::SeedProcess(1);
    for (const AiModel& model : records.GetData<AiModelDatabaseAssets>().Models) {
        if (!model.Properties.Movement) {
            continue; // skips the tutorial's bots, which don't move
        }
        constexpr int Frames = 1200;
        // Sums two kinds of movement at four distances, so the maximum is 8 * 1200 = 9600.
        int allHits = 0;
        table += fmt::format("\n{:<11}", model.Id.TextId::ToText());
        for (const bool isRunning : {false, true}) {
            for (const float distance : Distances) {
                Aimer match(model.Properties, distance);
                int hits = 0;
                for (int frame = 0; frame < Frames; ++frame) {
                    match.Aim(isRunning ? frame : 0);
                    hits += match.IsOnTarget();
                }
                allHits += hits;
                // Integer division rounds down: 599 hits of 1200 are printed as 49.
                table += fmt::format("{:17}", 100 * hits / Frames);
            }
        }
        EXPECT_GT(allHits, previousHits)
            << "AiModelDatabase.json: " << model.Id.TextId::ToText()
            << " aims worse than the model before it. See the values that begin with \"Aiming\" or \"Rotation\".";
        previousHits = allHits;
    }
    fmt::print("{}\n", table);
}

TEST(BotAiming, AimingErrorStaysTheSameUntilItsUpdateIsDue) {
    Aimer match({.AimingErrorAngle = 7}, 10);
    auto& aiming = match.Of<AiAiming>(match.bot);
    aiming.AimingErrorUpdateFrequency = 2;
    aiming.AimingReaction = 1000; // the bot never corrects its aim
    // Lets the interval of 2 s run out, so that the next update draws a new error.
    match.Play(2);
    match.Aim();
    const core::Vector3 first = aiming.DirectionToTarget;
    // The error-free direction, from the muzzle to the target raised to aim height.
    const core::Vector3 exact = aiming.Target +
                                core::Vector3(0, match.Get<players::BodySettings>().CharacterAimHeight, 0) -
                                match.Of<players::Body>(match.bot).MuzzlePosition;
    EXPECT_NEAR(core::Vector3Utility::Angle(first, exact), 7, 0.1f);
    match.Play(1.8f);
    match.Aim();
    EXPECT_LT(core::Vector3Utility::Angle(first, aiming.DirectionToTarget), 0.1f);
    // About 2.1 s have now passed since the error was drawn, against 1.8 s at the previous check.
    match.Play(0.3f);
    match.Aim();
    EXPECT_GT(core::Vector3Utility::Angle(first, aiming.DirectionToTarget), 0.1f);
}

TEST(BotAiming, AimsImmediatelyIfTheBehaviourTreeSaysSo) {
    Aimer match({}, 10);
    match.Put(match.enemy, {-8, 0, -32});
    match.Of<BodyRotation>(match.bot).Target = {-8, 0, -33}; // looks past the enemy
    match.Of<BodyRotation>(match.bot).RotationSpeed = 1e4f;
    // The checks share one match, so each starts from the aim the previous one left. The noise is
    // text because it is pasted into the JSON.
    const auto isHit = [&](const std::string& noise) {
        EXPECT_EQ(match.Answer(R"({"AimToPointImmediate": {"Target": {"x": -8, "z": -32}, "Noise": )" + noise + "}}"),
                  trees::EStatus::Success);
        match.Get<IBodyRotationSystem>().Update(match.bot);
        match.Play(2 * match.Frame);
        return match.IsOnTarget();
    };
    match.Get<IBodyRotationSystem>().Update(match.bot);
    match.Play(2 * match.Frame);
    EXPECT_FALSE(match.IsOnTarget());
    EXPECT_TRUE(isHit("0"));
    EXPECT_FALSE(isHit("15"));
    // This point lies at a right angle to the bot's view along the x axis.
    EXPECT_EQ(match.Answer(R"({"AimToPointImmediate": {"Target": {"x": -18, "z": -20}}})"), trees::EStatus::Failure)
        << "the bot is looking in another direction";
}

TEST(BotAiming, CorrectsAimOnlyAfterBeingOffTargetForAMoment) {
    Aimer match({.AimingReaction = 0.5f, .AimingSpeed = 6}, 10);
    auto& aiming = match.Of<AiAiming>(match.bot);
    aiming.HitFov = 0.1f;
    // Starts the reaction time now.
    aiming.LastAimedTime = static_cast<float>(match.Get<core::HostClock>().GameSeconds());
    // Three metres above the feet, so the aim starts too low and has to rise.
    aiming.Target = {-8, 3, -33};
    const auto update = [&] {
        match.Get<IAiAimingSystem>().Update(match.bot);
        match.Play(match.Frame);
    };
    for (int frame = 0; frame < 28; ++frame) {
        update();
    }
    // The 28 frames end just before the reaction time of 0.5 s, so nothing may have been corrected
    // yet.
    EXPECT_EQ(aiming.AimLookOffset, core::Vector3());
    for (int frame = 0; frame < 10; ++frame) {
        update();
    }
    // Degrees; the aim was corrected by a tenth of a degree in each of eight frames.
    EXPECT_GT(aiming.AimLookOffset.length(), 0.4f);
    EXPECT_LT(aiming.AimLookOffset.length(), 1.1f);
    EXPECT_LT(aiming.AimLookOffset.x(), 0) << "the aim moves upwards";
}

TEST(BotAiming, TargetIsInConeIfAShotCouldReachIt) {
    Aimer match({}, 10);
    const core::Vector3 feet = match.Of<physics::PhysTransform>(match.bot).Position();
    const auto isInCone = [&](const core::Vector3& offset) {
        return match.Get<IAiAimingSystem>().IsTargetInAimingCone(match.bot, 20, feet + offset);
    };
    // The 20 degrees are the full width of the cone, 10 to either side: this offset is 5.7 degrees
    // off, the next one 16.7.
    EXPECT_TRUE(isInCone({10, 0, 1}));
    EXPECT_FALSE(isInCone({10, 0, 3}));
    EXPECT_TRUE(isInCone({-0.5f, 0, 0})) << "too near to miss";
    match.Put(match.bot, {0, 0, -25}); // in front of a wall of the bot's base
    // Put has turned the bot along the x axis. Now the target is straight ahead, so only the wall
    // can make the answer false.
    match.Of<physics::PhysTransform>(match.bot).SetRotation(core::QuaternionUtility::RotationAxisDeg({0, 1, 0}, 180));
    EXPECT_FALSE(match.Get<IAiAimingSystem>().IsTargetInAimingCone(match.bot, 20, {0, 0, -33}));
}

} // namespace bots
