/*
 * Throws grenades in the shooting range and checks their flight, their bounces and what makes them
 * explode, then tests the trajectory formulas on their own. A throw spawns the grenade, puts it in
 * the hand and releases it; after that the tests step the physics and follow its position.
 * Explosions are seen through the recorded contact normal, which also tells a touch from a
 * burnt-down fuse. Tests that don't need the target move it 50 metres behind the thrower.
 */
#include "core/math/QuaternionUtility.h"
#include "physics/PhysRigidbodyObject.h"
#include "weapons/Explosions.h"
#include "weapons/Grenades.h"
#include "weapons/ShootingRange.h"

namespace weapons {

namespace {

/// The dealer throws grenades towards the target. `explosion` is set when one explodes.
struct GrenadeRange : ShootingRange {
    GrenadeRange() {
        Container().Get<IGrenadeController>().OnGrenadeBlow.Subscribe(
            _lifetime, [this](core::EntityId, const core::Vector3& normal) { explosion = normal; });
    }

    // The steps depend on each other: the aim must be current and the grenade in the hand before
    // it is thrown. With the default velocity of zero the grenade still flies along the aim.
    core::EntityId Throw(float lifeTime = 3, const core::Vector3& velocity = {}) {
        Frame(Step); // updates the aim
        const core::EntityId id = Container().Get<IGrenadeSpawner>().Spawn(DealerId, "Grenade", lifeTime);
        Container().Get<IGrenadeController>().PickUpInHand(id);
        Container().Get<IGrenadeController>().Throw(id, velocity);
        return id;
    }
    // The grenade must still exist, so read its position before a frame that could make it
    // explode.
    const core::Vector3& PositionOf(core::EntityId id) {
        return Entities().Get<physics::PhysTransform>(id)->Position();
    }

    // Holds the contact normal, or a zero vector if the fuse ran out. Empty until a grenade
    // explodes.
    std::optional<core::Vector3> explosion;

private:
    core::Lifetime _lifetime;
};

} // namespace

TEST(Grenades, FollowThePreviewedTrajectory) {
    GrenadeRange range;
    range.Put(GrenadeRange::TargetId, {0, 0, -50});
    const core::EntityId id = range.Throw();
    const auto& shown = range.Entities().Get<Grenade>(id)->Trajectory;
    // Copied, because the preview belongs to the grenade, which lives on through the frames below.
    const std::vector<core::Vector3> arc(shown.Positions().begin(), shown.Positions().end());
    ASSERT_GT(arc.size(), 4u);
    // The grenade starts inside the thrower's body, which must not deflect it.
    for (size_t i = 1; i < 5; ++i) {
        // The preview's points are 0.1 seconds apart, so eight steps of 0.0125 lead to the next
        // one.
        range.Wait(0.1f, 0.0125f);
        EXPECT_LT(range.PositionOf(id).distance(arc[i]), 0.25f) << i;
    }
    // Rules out a preview and a grenade that agree only because neither leaves the thrower.
    EXPECT_GT(arc[4].z(), 4);
}

TEST(Grenades, LandWhereTheCrosshairIsInThirdPerson) {
    constexpr float Side = 0.8f; // metres from the eyes to the middle of the view
    struct Row {
        float pitch;
        bool isAtEnemy; // whose chest is in the crosshair
    };
    for (const Row& row : {Row{-14, true}, {0, false}, {20, false}, {45, false}}) {
        GrenadeRange range;
        auto& thrower = *range.Entities().Get<players::Body>(GrenadeRange::DealerId);
        thrower.ViewOffset = {Side, 0.65f};
        thrower.Look = {0, row.pitch};
        range.Put(GrenadeRange::TargetId, {Side, 0, row.isAtEnemy ? 4.0f : -50.0f});
        range.Wait(0.5f, GrenadeRange::Step); // until the thrower has turned
        const core::EntityId id = range.Throw();
        core::Vector3 place = range.PositionOf(id);
        // Ends just above the floor or at an explosion. The fuse of three seconds must outlast the
        // flight, since its explosion would count as a hit here. `place` is read before each frame
        // because the grenade is gone once it has exploded.
        while (!range.explosion && place.y() > 0.2f) {
            place = range.PositionOf(id);
            range.Frame(GrenadeRange::Step);
        }
        EXPECT_EQ(range.explosion.has_value(), row.isAtEnemy) << row.pitch;
        EXPECT_NEAR(place.x(), Side, 0.35f) << row.pitch;
    }
}

TEST(Grenades, BounceUntilTheFuseHasBurntDown) {
    GrenadeRange range;
    range.Put(GrenadeRange::TargetId, {0, 0, -50});
    range.AddWall({0, 2, 5}, {20, 4, 0.2f});
    const core::EntityId id = range.Throw();
    float maxDistance = 0;
    for (int frame = 0; frame < 6; ++frame) {
        for (int i = 0; i < 32; ++i) {
            // Refilled before each step so that the fuse can't end the bouncing early.
            range.Entities().Get<Grenade>(id)->CurrentLifeTime = 3;
            range.Frame(GrenadeRange::Step);
            maxDistance = std::max(maxDistance, range.PositionOf(id).z());
        }
    }
    // The wall's near face is at 4.9, and the grenade's centre stops short of it by about its
    // radius.
    EXPECT_NEAR(maxDistance, 4.8f, 0.2f);
    EXPECT_LT(range.PositionOf(id).z(), 4.5f) << "the grenade bounced off the wall";
    EXPECT_GT(range.PositionOf(id).y(), 0) << "the grenade stays above the floor";

    range.Entities().Get<Grenade>(id)->CurrentLifeTime = 3;
    // Six frames of 0.5 seconds use up exactly the three seconds, and the grenade is still whole.
    // It explodes in the next frame.
    for (int frame = 1; frame < 7; ++frame) {
        range.Frame(0.5f);
    }
    EXPECT_FALSE(range.explosion);
    range.Frame(0.5f);
    ASSERT_TRUE(range.explosion);
    EXPECT_TRUE(range.explosion->isZero());
    EXPECT_FALSE(range.Entities().Has<Grenade>(id));
}

TEST(Grenades, ExplodeWhenTheyTouchAnEnemy) {
    using players::EPlayerTeam;
    struct Row {
        const char* what;
        EPlayerTeam thrower;
        EPlayerTeam other;
        float above; // metres above the other player's head
        bool explodes;
    };
    for (const Row& row : {Row{"enemy", EPlayerTeam::Alpha, EPlayerTeam::Bravo, 0.2f, true},
                           Row{"enemy slightly too far away", EPlayerTeam::Alpha, EPlayerTeam::Bravo, 0.3f, false},
                           Row{"friend", EPlayerTeam::Alpha, EPlayerTeam::Alpha, 0.2f, false},
                           Row{"player without a team", EPlayerTeam::None, EPlayerTeam::None, 0.2f, true}}) {
        GrenadeRange range;
        range.Dealer().Team = row.thrower;
        range.Target().Team = row.other;
        const core::EntityId id = range.Throw();
        range.Entities().Get<physics::PhysTransform>(id)->SetPosition({0, 2 + row.above, 10});
        // No time passes, so the grenade is checked exactly where it was put.
        range.Frame(0);
        // Must stop the test on failure, because the normal is read from the optional below.
        ASSERT_EQ(range.explosion.has_value(), row.explodes) << row.what;
        if (row.explodes) {
            EXPECT_NEAR(range.explosion->y(), 1, 0.01f) << row.what;
        }
    }
}

TEST(Grenades, CanHitTheirThrowerOnlyWhenTheyComeBack) {
    GrenadeRange range;
    // Players without a team are enemies of everyone, which lets the thrower's own grenade explode
    // on them.
    range.Dealer().Team = players::EPlayerTeam::None;
    range.Put(GrenadeRange::TargetId, {0, 0, -50});
    range.Frame(GrenadeRange::Step);
    const core::EntityId id = range.Throw(10);
    const auto body = range.Entities().Get<physics::PhysTransform>(id)->Rigidbody();
    range.Entities().Get<physics::PhysTransform>(id)->SetPosition({0, 1.5f, 0});
    // Replaces the speed of the throw. From 1.5 metres up, the grenade is still high after one
    // second and is back at its starting height after about 1.6. The fuse of ten seconds can't be
    // the cause of an explosion by then.
    body->SetLinearVelocity({0, 8, 0}); // straight up
    range.Wait(1, GrenadeRange::Step);
    EXPECT_FALSE(range.explosion);
    range.Wait(1, GrenadeRange::Step);
    EXPECT_TRUE(range.explosion);
}

TEST(Trajectories, HitTheTargetAtBothAnglesUnlessItIsOutOfReach) {
    using namespace TrajectoryMath;
    const auto angles = GetAngleToHitTarget(12, {}, {0, 0, 10});
    ASSERT_TRUE(angles);
    // The results are offset by 180 degrees from the pitch. On level ground the two elevations add
    // up to 90, here about 21.5 and 68.5, giving 158.5 + 111.5 = 270.
    EXPECT_NEAR(angles->High + angles->Low, 270, 0.01f);
    EXPECT_FALSE(GetAngleToHitTarget(5, {}, {0, 0, 10})) << "out of reach";
    for (const float angle : {angles->High, angles->Low}) { // both angles hit the target
        const core::Vector3 direction = core::QuaternionUtility::Rotate(
            core::QuaternionUtility::RotationYawPitchRollDeg({angle - 180, 0, 0}), {0, 0, 1});
        const float seconds = GetTimeToHitTarget({}, direction * 12, 0.001f);
        // Forward speed times flight time must give the target's distance of ten metres.
        EXPECT_NEAR(direction.z() * 12 * seconds, 10, 0.05f);
    }
    // Falling from this height would take several minutes, so the result is the upper limit of 30
    // seconds.
    EXPECT_EQ(GetTimeToHitTarget({0, 1e6f, 0}, {}, 0.1f), 30);

    std::array<core::Vector3, 20> positions;
    std::array<core::Vector3, 20> velocities;
    // Thrown up at 2 metres per second from a height of 5, the body lands after about 1.23
    // seconds, or twelve steps. From 500 metres it doesn't land in time, and the result stops at
    // 19, the last index of the arrays.
    EXPECT_EQ(CalculateTrajectory(positions, velocities, {0, 5, 0}, {0, 2, 0}, 0.1f, 0), 12);
    EXPECT_EQ(CalculateTrajectory(positions, velocities, {0, 500, 0}, {0, 2, 0}, 0.1f, 0), 19);
}

} // namespace weapons
