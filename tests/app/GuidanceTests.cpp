/*
 * Plays the tutorial and checks what guides a player through it: gates that open, waypoints, the
 * reminder to switch weapons and the arrow towards the next place. A Lesson runs the game, and its
 * Finish completes a step, so the tests work through the steps in order until they reach the one
 * they look at. Closed gates are recognised by physics rays rather than by their state. The last
 * test needs no game, as it checks only the calculation behind the arrow.
 */
#include "Lesson.h"
#include "battle/tutorial/Gates.h"
#include "battle/tutorial/Waypoints.h"
#include "core/math/QuaternionUtility.h"
#include "game/scenes/GameSceneConfigData.h"
#include "physics/queries/IPhysAPI.h"
#include "physics/queries/LayerMasks.h"
#include "players/registry/PlayerServices.h"
#include "players/signals/PlayerSignalBus.h"

#include <gtest/gtest.h>

namespace app {

using enum battle::ETutorialStep;
using Step = battle::ETutorialStep;

namespace {

/// Returns the number of gates that stop players and shots, even at their corners.
size_t CountClosedGates(Lesson& lesson) {
    const auto record = lesson.Get<game::IGameSceneConfigDataContext>().GetContextConfigData();
    auto& physics = lesson.Get<physics::IPhysAPI>();
    size_t closed = 0;
    for (const game::SpawnPointInfo& gate : record->TutorialPointData.BlockingBarrierPoints) {
        // The gate's own x axis, turned with it and as long as the gate is wide. A factor of 0.49
        // therefore ends just inside the edge: 1.96 from the middle if the width is 4.
        const core::Vector3 across = quatRotate(gate.Rotation(), btVector3(1, 0, 0)) * gate.LocalScale().x();
        size_t hits = 0;
        for (const float aside : {-0.49f, 0.0f, 0.49f}) {
            for (const float height : {-0.49f, 0.49f}) {
                const core::Vector3 position =
                    gate.Position() + across * aside + btVector3(0, height * gate.LocalScale().y(), 0);
                // The ray starts 0.3 before the gate's plane and ends 0.15 behind it, so it can't
                // reach walls farther away.
                hits += physics.Raycast({position - gate.Forward() * 0.3f, gate.Forward()}, 0.45f);
            }
        }
        // Three places across at two heights make six rays. A gate has to stop all of them or
        // none, since anything between would mean a gap or a remnant.
        EXPECT_TRUE(hits == 0 || hits == 6) << hits;
        closed += hits == 6;
    }
    return closed;
}

} // namespace

TEST(Guidance, OpensGatesAndPointsToEachTask) {
    const core::Vector3 ship = battle::TutorialPlaces::Finish;
    struct {
        Step step;
        size_t closedGates;
        core::Vector3 leadsTo;
    } const rows[] = {{SwipeRightLeftStep, 4, {0.8f, 0, 27}},       {MoveStep, 4, {0.8f, 0, 27}},
                      {TakeFirstWeaponStep, 4, {0.8f, 0, 27}},      {KillEnemyWithKatana, 3, {0, 0, 13.5f}},
                      {TakeSecondWeapon, 3, {-5, 0, 10}},           {ChangeWeaponStep, 3, {-10.5f, 0, 10}},
                      {ShootingTargetStep, 2, {-10.5f, 0, 10}},     {KeepGoingStep, 1, {-27, 0, 2.6f}},
                      {KillAllEnemiesStep, 1, {-27, 4.8f, -21.5f}}, {FinishStep, 0, ship}};
    Lesson lesson(1);
    auto& waypoints = lesson.Get<battle::TutorialWaypointSystem>();
    // Each row expects the step that the Finish of the previous row has led to, so the rows must
    // keep the order of the tutorial. A waypoint within 2 of the listed place is close enough.
    for (const auto& [step, closedGates, leadsTo] : rows) {
        SCOPED_TRACE(core::ToText(step));
        ASSERT_EQ(lesson.Tutorial().CurrentStep(), step);
        lesson.Play(battle::GateView::SinkSeconds); // a gate blocks the way until it has disappeared
        EXPECT_EQ(CountClosedGates(lesson), closedGates);
        EXPECT_LT(waypoints.GetCurrentWaypoint().value().distance(leadsTo), 2);
        lesson.Finish(step);
    }

    // Another step change must cause no errors, although the map has no gates or waypoints left for it.
    lesson.Get<players::IPlayerBus>().Fire(battle::TutorialStepChangeSignal{KillAllEnemiesStep, FinishStep});
    EXPECT_FALSE(waypoints.GetCurrentWaypoint());
    lesson.Play(0.1);
}

TEST(Guidance, RemindsPlayersToDrawThePistolWhenTheyHaveToShoot) {
    Lesson lesson(1);
    const auto& canvas = lesson.Get<shell::CanvasProvider>().Canvas().Object().Get<platform::Canvas>();
    // Returns how many areas with this name are shown, so zero counts as false.
    const auto isDemonstrated = [&] {
        return std::ranges::count(canvas.Shown(), "SwitchWeapon",
                                  [](const auto* area) { return area->Object().Name(); });
    };
    // Finishes all steps before the shooting, whose values run from 0 upwards. By then, the pistol
    // is in hand.
    for (int step = 0; step < static_cast<int>(ShootingTargetStep); ++step) {
        lesson.Finish(static_cast<Step>(step));
    }
    for (const Step step : {ShootingTargetStep, KillAllEnemiesStep}) {
        lesson.Play(1);
        EXPECT_FALSE(isDemonstrated());
        lesson.input.TurnWheel(1); // puts the pistol away again
        lesson.Play(1);
        EXPECT_TRUE(isDemonstrated()) << core::ToText(step);
        lesson.DrawOther();
        lesson.Play(1);
        EXPECT_FALSE(isDemonstrated());
        lesson.Finish(step);
        // After the first round, this leads on from the targets to KillAllEnemiesStep, which the
        // second round needs.
        lesson.Finish(KeepGoingStep);
    }
}

TEST(Guidance, HidesTheArrowWhileAnEnemyIsInView) {
    Lesson lesson(1);
    for (int step = 0; step < static_cast<int>(ShootingTargetStep); ++step) {
        lesson.Finish(static_cast<Step>(step));
    }
    const core::Vector3 doorway(-8.6f, 0, 8.6f); // from here, the next waypoint is far to the right of the enemy
    const core::Vector3 way = lesson.PositionOf(lesson.NearestEnemy()) - doorway;
    // A yaw of 0 looks along z, and x is to the right, so an enemy at (1, 0, 1) from the doorway
    // is at 45 degrees. Looking 20 degrees to its left keeps it in view, while 90 degrees puts it
    // outside.
    const float enemy = std::atan2(way.x(), way.z()) * core::DegreesPerRadian;
    for (const auto& [yaw, isShown] : {std::pair(enemy - 20, false), {enemy - 90, true}}) {
        lesson.Get<players::IPlayersSpawner>().PlacePlayerToPosition(
            lesson.self, doorway, core::QuaternionUtility::RotationAxisDeg({0, 1, 0}, yaw));
        lesson.Play(1);
        EXPECT_EQ(lesson.Get<battle::TutorialArrowPanelPresenter>().view->rightArrow.Object().IsActive(), isShown);
    }
}

TEST(Guidance, PointsTheArrowInTheDirectionToTurn) {
    // The picture is twice as wide as high, so with 90 degrees from top to bottom its side edges
    // are where x is twice the depth. An offset of 1 means such an edge: (5, 1, 5) gives 5 / (2 *
    // 5) = 0.5.
    const platform::Projection lens({.position = {0, 1, 0}, .fieldOfView = 90}, {200, 100});
    const std::pair<core::Vector3, float> places[] = {{{0, 1, 5}, 0},   {{5, 1, 5}, 0.5f},  {{-20, 1, 5}, -2},
                                                      {{1, 1, -50}, 1}, {{-1, 1, -50}, -1}, {{30, 1, -5}, 3}};
    // Places behind the camera keep their side, but are at least 1 away from the middle: (1, 1,
    // -50) would give 0.01 and becomes 1, while (30, 1, -5) stays at 3.
    for (const auto& [position, aside] : places) {
        EXPECT_NEAR(battle::ScreenOffsetOf(lens, position), aside, 0.01f) << position.x() << " " << position.z();
    }
}

} // namespace app
