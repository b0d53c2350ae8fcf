/*
 * Checks where a player's aim starts and ends, who is visible, and which targets are reported. The
 * first tests call the cone and vision code directly. The others change a player's body, weapon or
 * walls in a ShootingRange and run a frame, which computes Body::Aim and Body::LookAt anew; the
 * checks then compare these with the muzzle, the eyes or the third-person view. The dealer stands
 * at the origin and looks along z unless a test turns them, so offsets in the settings can be used
 * as world positions.
 */
#include "ShootingRange.h"

#include "players/input/PlayerInput.h"
#include "weapons/Aiming.h"
#include "weapons/Arms.h"
#include "weapons/Vision.h"
#include "weapons/Weapons.h"
#include "weapons/aiming/TargetsInAimRayController.h"
#include "weapons/aiming/VisionCones.h"

#include <gmock/gmock.h>

namespace weapons {

using core::Vector3;
using testing::ElementsAre;

namespace {

const core::Ray Forward{{0, 0, 0}, {0, 0, 1}};

} // namespace

TEST(VisionCones, ContainPointsWithinTheirAngles) {
    // The angle is the full width of the cone, 30 degrees to each side. At 10 metres that allows
    // 5.77 metres, so 5 is in and 6 is out.
    const VisionCone view(Forward, 60, 20);
    // The factor widens only what is sideways: 2 * 5.77 = 11.5 metres at a distance of 10.
    const VisionCone wideView(Forward, 60, 20, 2);
    // The last argument moves the apex 2 metres back, so a point 1 metre behind the origin is
    // still 1 metre in front of the apex.
    const VisionCone movedBack(Forward, 60, 20, 1, 2);
    const HorizontalVisionCone wedge(90, Forward);
    // 180 degrees means all around. It isn't a half-plane, because points straight behind the
    // origin have to be inside too.
    const HorizontalVisionCone everything(180, Forward);
    // Takes the distance before the angle, unlike VisionCone. It ignores the sideways offset and
    // compares only height with depth: 1 / 2 is about 27 degrees and inside, 3 / 2 is about 56 and
    // outside the 45 allowed.
    const VerticalVisionCone upright(20, 90, {{0, 0, 0}, {1, 0, 0}});
    struct Row {
        const char* what;
        bool isIn;
        bool expected;
    };
    // ConeChecker takes half the cone's width as its angle. With 10 degrees the edge is 1.76
    // metres from the axis at a depth of 10, so a sphere at 2 with a radius of 0.4 reaches it, and
    // one at 2.3 doesn't. A cone without width touches nothing, not even a sphere on its axis.
    const Row rows[] = {
        {"5 m to the side at 10 m", view.IsInCone({5, 0, 10}), true},
        {"6 m to the side at 10 m", view.IsInCone({-6, 0, 10}), false},
        {"6 m up at 10 m", view.IsInCone({0, 6, 10}), false},
        {"10 m to the side at 10 m, twice as wide", wideView.IsInCone({10, 0, 10}), true},
        {"too far", view.IsInCone({0, 0, 21}), false},
        {"behind", view.IsInCone({0, 0, -1}), false},
        {"behind the origin, but in front of the apex", movedBack.IsInCone({0, 0, -1}), true},
        {"inside the wedge, far up and down", wedge.IsInCone({1, 30, 2}) && wedge.IsInCone({-1, -30, 2}), true},
        {"right of the wedge", wedge.IsInCone({3, 0, 2}), false},
        {"left of the wedge", wedge.IsInCone({-3, 0, 2}), false},
        {"behind the wedge", wedge.IsInCone({0, 0, -2}), false},
        {"behind the origin, at 180 degrees", everything.IsInCone({0, 0, -2}), true},
        {"inside the upright wedge, far to the side", upright.IsInCone({2, 1, 9}) && upright.IsInCone({2, -1, -9}),
         true},
        {"above the upright wedge", upright.IsInCone({2, 3, 0}), false},
        {"below the upright wedge", upright.IsInCone({2, -3, 0}), false},
        {"behind the upright wedge", upright.IsInCone({-2, 1, 0}), false},
        {"too far for the upright wedge", upright.IsInCone({21, 0, 0}), false},
        {"sphere that touches the cone", ConeChecker::IsSphereIntersectCone(Forward, 10, {2, 0, 10}, 0.4f), true},
        {"sphere next to the cone", ConeChecker::IsSphereIntersectCone(Forward, 10, {2.3f, 0, 10}, 0.4f), false},
        {"sphere on the axis of a cone without width", ConeChecker::IsSphereIntersectCone(Forward, 0, {0, 0, 10}, 0.4f),
         false},
    };
    for (const Row& row : rows) {
        EXPECT_EQ(row.isIn, row.expected) << row.what;
    }
}

TEST(Vision, IsBlockedOnlyByWallsAndTellsFriendsFromEnemies) {
    ShootingRange range;
    range.Join(3, players::EPlayerTeam::Bravo, {0, 0, 15});
    range.Join(4, players::EPlayerTeam::Alpha, {0, 0, -5});
    range.Frame();
    // Player 1 is the viewer, 2 the enemy ten metres ahead, 3 an enemy behind that one and 4 a
    // friend behind the viewer's back.
    const core::EntityId all[] = {1, 2, 3, 4};
    const auto& vision = range.Container().Get<IPlayerSquareVision>();
    // Reused for all calls. Each call has to replace the old content, or the shorter lists below
    // would still contain earlier players.
    std::vector<core::EntityId> seen;
    vision.CheckVision(1, all, seen, 50, 60, false);
    EXPECT_THAT(seen, ElementsAre(2, 3));
    // Stands between player 2 at 10 metres and player 3 at 15. Before it is there, both are seen,
    // so players don't hide each other.
    range.AddWall({0, 1, 12}, {6, 6, 0.1f});
    vision.CheckVision(1, all, seen, 50, 60, false);
    EXPECT_THAT(seen, ElementsAre(2));
    // The last argument makes the check look through walls.
    vision.CheckVision(1, all, seen, 50, 60, true);
    EXPECT_THAT(seen, ElementsAre(2, 3));

    const auto& teams = range.Container().Get<IPlayerTeamFilter>();
    teams.FilterEnemies(1, all, seen);
    EXPECT_THAT(seen, ElementsAre(2, 3));
    // Viewers count as their own friends, so callers who want only the others have to leave out
    // the viewer.
    teams.FilterFriends(1, all, seen);
    EXPECT_THAT(seen, ElementsAre(1, 4));
    // Without a team everybody is an enemy, even the viewer.
    range.Dealer().Team = players::EPlayerTeam::None;
    teams.FilterEnemies(1, all, seen);
    EXPECT_THAT(seen, ElementsAre(1, 2, 3, 4));
}

TEST(Aim, StartsAtTheMuzzleAndPointsAtWhatThePlayerSees) {
    ShootingRange range;
    // A reference to the live component, so each frame's new aim shows up here without another
    // lookup.
    const auto& body = *range.Entities().Get<players::Body>(range.DealerId);
    const auto& settings = range.Container().Get<players::BodySettings>();
    // Accepts an origin within a millimetre and a direction within about 0.8 degrees of the line
    // to LookAt. The direction has to be measured from the aim's own start, because muzzle and
    // eyes see the same point at different angles.
    const auto aimsFrom = [&](const Vector3& point) {
        range.Frame();
        return body.Aim.Origin.distance(point) < 0.001f &&
               body.Aim.Direction.dot((body.LookAt - point).normalized()) > 0.9999f;
    };
    // Clears the way, so that the aim isn't stopped by the enemy. The 100 metres are measured from
    // the camera, which is why its z offset is added.
    range.Put(range.TargetId, {5, 0, 10});
    EXPECT_TRUE(aimsFrom(settings.PlayerMuzzlePosition));
    EXPECT_NEAR(body.LookAt.z(), 100 + settings.CameraOffset.z(), 0.01f)
        << "the aim ends after 100 metres if nothing is in the way";

    Weapon& weapon = *range.Entities().Get<Weapon>(range.DealerId);
    // Set directly instead of by a command, so that no time for raising the weapon is needed.
    weapon.WasAiming = true;
    EXPECT_TRUE(aimsFrom(settings.CameraOffset)) << "aiming down the sights starts at the eyes";
    weapon.WasAiming = false;

    // The wall is 1 metre thick around z = 8, so its front is at 7.5, where the aim has to end.
    range.AddWall({0, 1, 8}, {4, 4, 1});
    EXPECT_TRUE(aimsFrom(settings.PlayerMuzzlePosition));
    EXPECT_NEAR(body.LookAt.z(), 7.5f, 0.01f);
    // Fills the space from z = 0.295 to 0.705. This case depends on the muzzle being in there, so
    // the thickness has to fit the body's settings.
    range.AddWall({0, 1, 0.5f}, {4, 4, 0.41f});
    EXPECT_TRUE(aimsFrom(settings.CameraOffset)) << "the aim starts at the eyes if the muzzle is in a wall";
}

TEST(Aim, IsTheMiddleOfTheThirdPersonViewUnlessAWallIsInTheWay) {
    ShootingRange range;
    range.Put(range.TargetId, {5, 0, 10});
    const auto& body = *range.Entities().Get<players::Body>(range.DealerId);
    const auto& settings = range.Container().Get<players::BodySettings>();
    const core::Vector2 offset{0.8f, 0.65f};
    // Goes through the input handler, as a player's own setting would, with both offsets packed
    // into the command's value.
    range.Container().Get<players::IPlayerInputHandler>().ProcessInputCommand(
        range.DealerId, players::EInputCommand::SetViewOffset, players::PackViewOffset(offset));
    range.Frame();
    // The offset is added without a rotation, which is right only while the player looks along z.
    const Vector3 view = settings.CameraOffset + Vector3(offset.x, offset.y, 0);
    const auto aimsFrom = [&](const Vector3& point) {
        range.Frame();
        return body.Aim.Origin.distance(point) < 0.001f;
    };
    EXPECT_TRUE(aimsFrom(view));
    EXPECT_GT(body.Aim.Direction.z(), 0.9999f);
    // A blade starts near the muzzle even though shots now start 0.8 metres to the side. Otherwise
    // the third-person view would extend its reach.
    EXPECT_LT(GetMeleeAim(body).Origin.distance(settings.PlayerMuzzlePosition), 0.21f) << "blades don't reach farther";

    Weapon& weapon = *range.Entities().Get<Weapon>(range.DealerId);
    weapon.WasAiming = true;
    EXPECT_TRUE(aimsFrom(settings.CameraOffset)) << "sights are always in front of the eyes";
    // Asks for the camera ray directly and runs no frame, unlike aimsFrom.
    const auto looksFrom = [&](const Vector3& point) {
        const auto& aiming = range.Container().Get<IPlayerAimingController>();
        return aiming.GetCameraLookRay(range.DealerId, body).Origin.distance(point) < 0.001f;
    };
    EArmsState& hands = range.Entities().Get<ArmsContext>(range.DealerId)->CurrentState;
    // Swaps the state in place. As no frame runs before it is restored, the state machine never
    // handles the fake reload. WasAiming stays true, so only the state can change the view.
    const EArmsState before = std::exchange(hands, EArmsState::Reloading);
    EXPECT_TRUE(looksFrom(view)) << "players lower the sights to reload";
    hands = before;
    weapon.WasAiming = false;

    // Spans x = -3.6 to 0.4. The view at x = 0.8 passes it, but a shot from the muzzle would hit
    // it, so the aim has to fall back to the muzzle.
    range.AddWall({-1.6f, 1, 8}, {4, 4, 1}); // its edge is between the muzzle's path and the view
    EXPECT_TRUE(aimsFrom(settings.PlayerMuzzlePosition));
    EXPECT_NEAR(body.LookAt.z(), 7.5f, 0.01f) << "the crosshair moves to where the shot ends";
    // Spans x = 0.5 to 4.5 beside the player and so contains the view's position at 0.8. The
    // camera has to return to the eyes.
    range.AddWall({2.5f, 1, 0}, {4, 4, 4});
    EXPECT_TRUE(looksFrom(settings.CameraOffset)) << "nobody can look from the other side of a wall";
}

/// Online, players aim on their own devices. The server must not trust where their shots start.
TEST(Aim, StartsAtThePlayerEvenIfTheirClientClaimsOtherwise) {
    const Vector3 muzzle = players::BodySettings().PlayerMuzzlePosition;
    const Vector3 target(0, 1.2f, 9.65f); // the chest of the enemy, ten metres ahead
    constexpr core::Vector2 ThirdPerson{0.8f, 0.65f};
    // The field counts tells whether the server accepts the claimed start. If it doesn't, the aim
    // has to begin near the player's muzzle instead.
    const struct {
        const char* name;
        Vector3 start; // on the client's screen
        bool counts;
        bool isBehindWall = false;
        core::Vector2 view = {}; // third-person offset
        float yaw = 0;           // degrees
    } cases[] = {{"a little further than on the server", muzzle + Vector3(0.08f, 0, 0.03f), true},
                 {"beside the player", muzzle + Vector3(0.5f, 0, 0), false},
                 {"over the player's cover", muzzle + Vector3(0, 1, 0), false, true},
                 {"a muzzle that is turned to the side", {0.4f, 1.5f, 0}, false, false, {}, 90},
                 {"the third-person view", {0.8f, 2.1f, 0.25f}, true, false, ThirdPerson},
                 {"a view over the player's cover", {0.8f, 2.1f, 0.25f}, false, true, ThirdPerson},
                 {"a view that is too far away", {5, 1.5f, 0.25f}, false, false, ThirdPerson}};
    for (const auto& test : cases) {
        ShootingRange range;
        if (test.isBehindWall) {
            // Reaches up to 1.85 metres. The claimed starts over the cover are higher than that,
            // so they would shoot over a wall that the player stands behind.
            range.AddWall({0, 0.9f, 1}, {6, 1.9f, 0.1f});
        }
        players::Body& body = *range.Entities().Get<players::Body>(range.DealerId);
        body.ViewOffset = test.view;
        range.Face(range.DealerId, test.yaw);
        // The claimed ray points at the enemy in each case, so only its start can be wrong.
        const core::Ray ray{test.start, (target - test.start).normalized()};
        range.Container().Get<IPlayerAimingController>().AimAlong(range.DealerId, ray);
        range.Frame();
        EXPECT_EQ(body.Aim.Origin.distance(test.start) < 0.001f, test.counts) << test.name;
        // Compared with the muzzle of a player who looks along z, also in the case with a yaw of
        // 90 degrees.
        EXPECT_TRUE(test.counts || body.Aim.Origin.distance(muzzle) < 0.25f) << test.name;
        // The length of this cross product is the distance between the enemy's chest and the line
        // of aim. A corrected start must not spoil the shot: the aim is turned so that it still
        // passes within 5 centimetres of the point the player saw.
        EXPECT_LT((target - body.Aim.Origin).cross(body.Aim.Direction).length(), 0.05f) << test.name;
    }
}

TEST(Aim, ReportsTargetsInTheConeOfAWeaponThatLocksOn) {
    ShootingRange range;
    Weapon& weapon = *range.Entities().Get<Weapon>(range.DealerId);
    // Replaced by a new instance first, so that the changed flag affects only this weapon.
    weapon.WeaponInstance = SlowGun();
    weapon.WeaponInstance->IsSupportTargetCapturing = true;
    weapon.Accuracy.Accuracy = 10;
    const auto& targets = range.Container().Get<ITargetsInAimController>();
    std::string received;
    // Declared after the string that the handler writes to, so the subscription ends before the
    // string is destroyed.
    core::Lifetime lifetime;
    range.Container().Get<players::IPlayerBusSubscriber>().Subscribe<TargetInAimChangedSignal>(
        lifetime, [&](const TargetInAimChangedSignal& signal) { received += signal.InAim ? "in " : "out "; });
    const auto standAt = [&](const Vector3& feet) {
        range.Put(range.TargetId, feet);
        // The public interface has no Update, hence the cast. Calling it directly with 0.2 seconds
        // refreshes the targets without waiting for frames.
        dynamic_cast<core::IUpdatable&>(range.Container().Get<ITargetsInAimController>()).Update(0.2f);
        return targets.GetTargetsInAim(range.DealerId);
    };
    EXPECT_THAT(standAt({0, 0, 10}), ElementsAre(range.TargetId));
    EXPECT_THAT(standAt({6, 0, 10}), ElementsAre());
    EXPECT_THAT(standAt({0, 0, 49}), ElementsAre(range.TargetId));
    EXPECT_THAT(standAt({0, 0, 51}), ElementsAre()) << "out of range";
    // Brings the enemy back into the cone, so that the death below has something to clear.
    standAt({0, 0, 10});
    range.Controller().SetHealth(range.TargetId, 0);
    range.Frame();
    EXPECT_THAT(targets.GetTargetsInAim(range.DealerId), ElementsAre());
    // Only changes are reported. The five entries stand for the five moves; the death empties the
    // list but adds no further "out".
    EXPECT_EQ(received, "in out in out in ");
}

TEST(Aim, ReportsThePlayerUnderTheCrosshair) {
    struct Listener final : core::Implements<IDamageableRaycastListener> {
        void OnDamageableUnderRay(core::EntityId, core::EntityId id, float) override { Add("on " + id.ToText()); }
        void OnDamageableExitRay(core::EntityId, core::EntityId id) override { Add("off " + id.ToText()); }
        // Drops repeats, because the same player may be reported again while they stay under the
        // crosshair. The test then checks only the order of changes.
        void Add(const std::string& text) {
            if (received.empty() || received.back() != text) {
                received.push_back(text);
            }
        }
        std::vector<std::string> received;
    } listener;
    ShootingRange range;
    // A container on top of the range's own one, so that the listener and a separate controller
    // can be bound without changing the range.
    core::Container observed(&range.Container());
    observed.BindInstance(listener);
    observed.Bind<TargetsInAimRayController>().AndSelf();
    auto& rays = observed.Get<TargetsInAimRayController>();
    // A copy, so the type changed below affects only the events sent by this test, not the player
    // in the range.
    players::Player human = *range.Entities().Get<players::Player>(range.DealerId);
    rays.OnPlayerEnable({human}); // still a bot, so it is ignored
    rays.Update(0.1f);
    EXPECT_THAT(listener.received, ElementsAre());

    human.Type = players::EPlayerType::Local;
    rays.OnPlayerEnable({human});
    range.Join(3, players::EPlayerTeam::Bravo, {5, 0, 5});
    // The frame has to come first, because it moves the aim that the rays then follow.
    const auto look = [&] {
        range.Frame();
        rays.Update(0.1f);
    };
    look();
    // Now in front of player 2. The crosshair passes straight from one to the other, and no "off
    // @2" is reported.
    range.Put(3, {0, 0, 5});
    look();
    // Hides both enemies, so nobody takes the place of player 3 and the exit is reported.
    range.AddWall({0, 1, 3}, {4, 4, 0.1f});
    look();
    EXPECT_THAT(listener.received, ElementsAre("on @2", "on @3", "off @3"));
    // Nothing is checked after this. The last look only has to run without the removed player.
    rays.OnPlayerRemoved({human});
    look();
}

} // namespace weapons
