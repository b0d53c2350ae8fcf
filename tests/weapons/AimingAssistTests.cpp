/*
 * Checks how aim help slows, holds and turns a shooter's view, bends bullets, and locks a weapon
 * on to enemies. The tests place a shooter and an enemy, then run fixed time steps so that the
 * controllers can refresh what they know about the target. The AimingZones object is shared by
 * test and controllers: tests read the chosen target from it and also write to it to force a
 * situation. Where the zones or a lock must react to a move, frames have to run before the check.
 */
#include "inventory/ActiveAbilities.h"
#include "weapons/AimingAssist.h"
#include "weapons/Gunman.h"
#include "weapons/TargetCapture.h"
#include "weapons/WeaponsSettings.h"

#include <gmock/gmock.h>

namespace weapons {

using namespace inventory::ItemsConst;
using players::EPlayerTeam;
using testing::ElementsAre;

namespace {

/// A shooter whose rifle has aiming zones that are 20, 10 and 5 degrees wide. The enemy is ten metres ahead.
struct Person : Shooter {
    Person() {
        Entities().Add(Id, zones);
        // The zones are centred on the view, so a width of 20 degrees reaches 10 to each side. The
        // yellow and green values fit shares of the red width: 0.5 * 20 = 10 and 0.25 * 20 = 5.
        // The slowdowns are factors for the stick's turn, so the smaller one slows more.
        Gun().AimingAssist = {.BulletMagnetism = true,
                              .RedZone = 0.4f,
                              .RedZoneSlowdown = 0.8f,
                              .YellowZone = 0.5f,
                              .YellowZoneSlowdown = 0.6f,
                              .YellowAttractionPower = 0.5f,
                              .GreenZone = 0.25f,
                              .GreenAttractionPower = 1};
        Gun().BaseDistance = 50;
    }

    void Look(int frames = 1) {
        for (int i = 0; i < frames; ++i) {
            Frame(Step);
        }
    }
    const IAimingAssistController& Help() { return Container().Get<IAimingAssistController>(); }

    // Initialized before the constructor's body, which hands this same object to the entity store.
    std::shared_ptr<AimingZones> zones = std::make_shared<AimingZones>();
};

} // namespace

TEST(AimingAssist, SlowsTurningNearEnemies) {
    struct Place {
        const char* what;
        core::Vector3 feet;
        float speed;
    };
    Person person;
    // atan(1.2 / 10) is about 7 degrees, beyond the yellow half-width of 5 but within the red one
    // of 10, hence 0.8. At 45 metres, 0.9 of the range of 50, even an enemy straight ahead gets
    // only the red factor.
    for (const Place& place : {Place{"ahead", {0, 0, 10}, 0.6f},
                               {"7 degrees to the side, outside the yellow zone", {1.2f, 0, 10}, 0.8f},
                               {"12 degrees to the side, outside the red zone", {2.2f, 0, 10}, 1},
                               {"ahead, at more than 0.8 of the range", {0, 0, 45}, 0.8f},
                               {"out of range", {0, 0, 55}, 1}}) {
        person.Put(Person::TargetId, place.feet);
        person.Look(2);
        EXPECT_FLOAT_EQ(person.Help().CorrectLook(Person::Id, {10, 0}).x, 10 * place.speed) << place.what;
    }
    // Back to the place where a turn of 10 becomes 6, so an unchanged 10 shows that the flag
    // switches the help off.
    person.Put(Person::TargetId, {0, 0, 10});
    person.Look(2);
    person.zones->IsAimingAssistActive = false;
    EXPECT_EQ(person.Help().CorrectLook(Person::Id, {10, 0}).x, 10);
    person.zones->IsAimingAssistActive = true;
    using enum inventory::EAbilityState;
    // The order matters: the help is on at first, so the first signal has to switch it off and the
    // second has to bring it back.
    for (const auto& [state, isHelped] : {std::pair(PreActive, false), {Active, true}}) {
        person.Bus().Fire(inventory::AbilityStateChangedSignal{.OwnerId = Person::Id, .State = state});
        EXPECT_EQ(person.Help().IsActive(Person::Id), isHelped);
    }
    EXPECT_FALSE(person.Help().IsActive(Person::TargetId)) << "bots get no aiming assist";
}

TEST(AimingAssist, KeepsItsTargetForAWhile) {
    Person person;
    person.Put(Person::TargetId, {0, 0, 30});
    // Forgets any target found during the setup, so that the three frames below start from
    // nothing.
    person.zones->Candidate = {};
    person.zones->MainTarget = {};
    person.Look(3);
    EXPECT_EQ(person.zones->MainTarget, core::EntityId(Person::TargetId));

    // atan(20 / 30) is about 34 degrees, far outside all zones. The target survives nine such
    // frames and is dropped in the tenth.
    person.Put(Person::TargetId, {20, 0, 30});
    person.Look(9);
    EXPECT_EQ(person.zones->MainTarget, core::EntityId(Person::TargetId));
    person.Look();
    EXPECT_TRUE(person.zones->MainTarget.IsNull());

    person.Put(Person::TargetId, {0, 0, 30});
    person.Look(4);
    EXPECT_FALSE(person.zones->MainTarget.IsNull());
    // Removal has to clear the target within one frame, without the delay of ten frames that
    // applies to a target out of view.
    person.Container().Get<players::IPlayersManager>().Remove(Person::TargetId);
    person.Look();
    EXPECT_TRUE(person.zones->MainTarget.IsNull()) << "players who have left can't be targets";

    Person fallen;
    fallen.Look(4);
    EXPECT_FALSE(fallen.zones->MainTarget.IsNull());
    // This is the shooter's own health. The enemy stays alive and in view, so only the shooter's
    // death can explain the lost target.
    fallen.Controller().SetHealth(Person::Id, 0);
    fallen.Look(2);
    EXPECT_TRUE(fallen.zones->MainTarget.IsNull()) << "dead players lose their target";
}

TEST(AimingAssist, FollowsTheTargetWhileThePlayerWalksAndStillLetsThemTurnAway) {
    Person person;
    person.Put(Person::TargetId, {0, 0, 10});
    person.Look(4);
    // The first argument is a place on the x axis, not the length of a step. The correction comes
    // from the change of place since the preceding call, so the calls depend on each other's
    // order.
    const auto turnAfterStep = [&](float right, float stick) {
        person.Put(Person::Id, {right, 0, 0});
        return person.Help().CorrectLook(Person::Id, {stick, 0}).x;
    };
    // Only sets the starting place for the next call.
    turnAfterStep(0, 0);
    // A step of 0.1 metres past an enemy at 10 metres shifts them by atan(0.01), about 0.57
    // degrees. Walking right needs a turn to the left, hence the minus sign.
    EXPECT_NEAR(turnAfterStep(0.1f, 0), -0.57f, 0.01f) << "the view stays on the target";
    EXPECT_EQ(turnAfterStep(0.1f, 0), 0);
    // The step of 0.9 metres that follows would need a turn of about 5 degrees. It has to be noted
    // even while blocked, or the view would jump once the block ends.
    person.zones->IsAimingAssistBlockedByAbility = true;
    EXPECT_EQ(turnAfterStep(1, 0), 0);
    person.zones->IsAimingAssistBlockedByAbility = false;
    EXPECT_EQ(turnAfterStep(1, 0), 0) << "steps without assist must not be made up for later";
    // Returns to 0.1, so that each of the nine steps in the loop is 0.1 metres long.
    turnAfterStep(0.1f, 0);
    float turned = 0;
    for (int step = 2; step <= 10; ++step) {
        // Per step, the stick gives 2 * 0.6 = 1.2 degrees and the pull takes back 0.57. About 0.63
        // remains, so the player wins. No frame runs in the loop, so the zones found earlier stay
        // in force.
        turned += turnAfterStep(0.1f * static_cast<float>(step), 2);
    }
    EXPECT_NEAR(turned, 9 * (2 * 0.6f - 0.57f), 0.1f) << "the view must never be held against the player's will";
}

TEST(AimingAssist, TurnsToAnEnemyWhenAimingStartsUnlessThePlayerHasTurnedAway) {
    Person person;
    person.Put(Person::TargetId, {0.2f, 0, 10});
    person.Look(4);
    // The whole angle to the enemy is covered at once: atan(0.2 / 10) is about 1.15 degrees.
    EXPECT_NEAR(person.Help().CorrectLookOnAim(Person::Id).x, 1.15f, 0.01f);
    // Now about 27 degrees to the side. A single frame is too short to lose the target, so the
    // missing turn below is due to the angle.
    person.Put(Person::TargetId, {5, 0, 10});
    person.Look();
    ASSERT_FALSE(person.zones->MainTarget.IsNull());
    EXPECT_EQ(person.Help().CorrectLookOnAim(Person::Id).x, 0);
}

TEST(AimingAssist, BendsBulletsTowardsTheTarget) {
    Person person;
    const auto& magnetism = person.Container().Get<IBulletMagnetismController>();
    const core::Ray aim{{0, 1.5f, 0}, {0, 0, 1}};
    struct Shot {
        const char* what;
        core::EntityId main;
        std::vector<core::EntityId> yellow;
        core::Vector3 feet;
        bool isDrawn;
        float sideways; // sideways offset of the shot at a distance of ten metres, in metres
    };
    // The main target draws the shot all the way, another enemy in the yellow zone only by the
    // attraction power of 0.5. The last row shows that ApplyMagnetism bends the shot even at a
    // distance that CanMagnetismBeApplied refuses (1 / 5 * 10 = 2), so callers have to ask first.
    for (const Shot& shot : {Shot{"main target", Person::TargetId, {}, {1, 0, 10}, true, 1},
                             {"other enemy in the yellow zone", {}, {Person::TargetId}, {1, 0, 10}, true, 0.5f},
                             {"no target", {}, {}, {1, 0, 10}, false, 0},
                             {"target too close", Person::TargetId, {}, {1, 0, 5}, false, 2}}) {
        SCOPED_TRACE(shot.what);
        // Sets the targets by hand, which keeps this test independent of how they are chosen.
        person.zones->MainTarget = shot.main;
        person.zones->YellowZone = shot.yellow;
        person.Put(Person::TargetId, shot.feet);
        EXPECT_EQ(magnetism.CanMagnetismBeApplied(aim, person.Held(), *person.zones), shot.isDrawn);
        const core::Vector3 direction = magnetism.ApplyMagnetism(aim, person.Held(), *person.zones).Direction;
        EXPECT_NEAR(direction.x() / direction.z() * 10, shot.sideways, 0.02f);
    }
}

TEST(TargetCapture, LocksOnToEnemiesWhoStayInTheAimingCone) {
    Shooter shooter(Cavalier);
    // The locks below are reached although aiming assist is off, so the two must stay independent.
    shooter.Entities().Add(Shooter::Id, std::make_shared<AimingZones>(AimingZones{.IsAimingAssistActive = false}));
    auto& capture = shooter.Container().Get<ITargetCaptureController>();
    constexpr int32_t Target = Shooter::TargetId;
    const auto status = [&] { return capture.GetStatus(Shooter::Id, Target); };
    const auto wait = [&](float seconds) { shooter.Wait(seconds, Shooter::Step); };
    // The wait of 0.3 seconds is long enough to start a capture but too short to finish one.
    const auto putAside = [&](float x, float z = 10) {
        shooter.Put(Target, {x, 0, z});
        wait(0.3f);
    };
    using enum ECaptureStatus;
    // 8 metres to the side at 10 metres is about 39 degrees, outside the cone. Clearing afterwards
    // drops whatever the setup had started to capture.
    putAside(8);
    capture.ClearTargets(Shooter::Id);
    EXPECT_EQ(status(), Empty);
    putAside(0);
    EXPECT_EQ(status(), Capturing);
    putAside(8);
    EXPECT_EQ(status(), Empty) << "the target wasn't in the aiming cone for long enough";
    putAside(0);
    wait(1.5f);
    EXPECT_EQ(status(), Captured);
    putAside(8);
    EXPECT_EQ(status(), Captured) << "a captured target stays captured outside the aiming cone";
    putAside(0, shooter.Gun().Distance + 5);
    EXPECT_EQ(status(), Empty) << "out of range";

    shooter.Gun().MagazineAmount = 0;
    putAside(0);
    EXPECT_EQ(status(), Problems) << "there is no rocket left for the target";
    // Leaves the cone before the magazine is filled, so that the next capture starts from zero.
    putAside(8);
    shooter.Gun().MagazineAmount = 2;
    putAside(0);
    wait(0.5f);
    EXPECT_GT(capture.GetCapturingProgress(Shooter::Id, Target), 0.3f);
    // No frame runs between signal and check, so the progress has to be reset while the signal is
    // handled.
    shooter.Bus().Fire(WeaponStartAttackSignal{{Shooter::Id, shooter.Held().WeaponInstance}});
    EXPECT_EQ(capture.GetCapturingProgress(Shooter::Id, Target), 0) << "a shot restarts the capture";
    shooter.Bus().Fire(WeaponReloadingSignal{{Shooter::Id, shooter.Held().WeaponInstance}});
    EXPECT_EQ(status(), Empty);
    shooter.Bus().Fire(WeaponReloadedSignal{{Shooter::Id, shooter.Held().WeaponInstance}});
    EXPECT_EQ(status(), Capturing) << "the target is still in the aiming cone";

    shooter.Controller().SetHealth(Target, 0);
    shooter.Frame();
    EXPECT_EQ(status(), Empty);
    shooter.DropWeapon(0);
    shooter.Wait(1);
    EXPECT_FALSE(capture.IsSupportTargetCapturing(Shooter::Id));
}

TEST(TargetCapture, IgnoresFriends) {
    Shooter shooter(Cavalier);
    // Moves the enemy out of the cone, so that the friend is the only one in it. Half a second
    // would be enough to start capturing an enemy.
    shooter.Put(Shooter::TargetId, {8, 0, 10});
    shooter.Join(3, EPlayerTeam::Alpha, {0, 0, 10});
    shooter.Wait(0.5f, Shooter::Step);
    EXPECT_EQ(shooter.Container().Get<ITargetCaptureController>().GetStatus(Shooter::Id, 3), ECaptureStatus::Empty);
}

} // namespace weapons
