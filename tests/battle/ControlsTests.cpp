#include "battle/ReadMatch.h"
#include "battle/announcements/Announcements.h"
#include "battle/cameras/CameraControllers.h"
#include "battle/hud/MainWindow.h"
#include "battle/hud/panels/AbilityButton.h"
#include "battle/hud/panels/BottomPanel.h"
#include "battle/hud/panels/ConsumablesButton.h"
#include "battle/hud/panels/TopButtons.h"
#include "battle/hud/panels/TouchPanels.h"
#include "battle/input/ControlsSettings.h"
#include "core/math/QuaternionUtility.h"
#include "inventory/AbilityControllers.h"
#include "match/Timers.h"
#include "physics/PhysTransform.h"
#include "physics/queries/IPhysAPI.h"
#include "physics/queries/LayerMasks.h"
#include "players/damage/DamageServices.h"
#include "shell/settings/Settings.h"
#include "weapons/AimingAssist.h"
#include "weapons/Arms.h"

#include <gtest/gtest.h>

#include <cmath>

namespace battle {

using platform::Key;
using platform::PadStick;
using platform::PointerChange;
using platform::Vector2;
using players::EInputCommand;

namespace {

/// A match that is played with simulated input devices.
struct ControlledMatch : ShownMatch {
    explicit ControlledMatch(double framesPerSecond = 60) : ShownMatch(framesPerSecond, ReadMatch::AddHud) {
        Controls().SetShootingKind(weapons::EWeaponFireMode::Manual);
        Controls().SetAimingAssist(false);
        Controls().QuickMeleeAttackKind = shell::EQuickMeleeAttackKind::Manual;
        Place(self, {22, 0, -35}); // away from other players
        Play(2);
    }

    shell::ControlsSettingsData& Controls() { return Get<shell::IGameSettingsProvider>().Data().ControlsSettings; }
    template <class F>
    void Play(double seconds, F watch) {
        ShownMatch::Play(seconds, [&] {
            host.Input().BeginFrame();
            watch();
        });
    }
    void Play(double seconds) {
        Play(seconds, [] {});
    }
    template <class T>
    const T& View() {
        return *host.Tree().Find("Canvas")->FindInChildren<T>();
    }
    Vector2 PlaceOf(const platform::Control& control) {
        return control.Area().ToScreen(control.Area().LocalBox().Middle());
    }
    /// Simulates a touch. `place` is measured from the lower left corner of the screen.
    void Touch(PointerChange::Kind kind, int finger, Vector2 place) {
        host.Input().SetPointer(kind, {finger, {place.x, host.Interface().Screen().y - place.y}});
    }
    /// Touches the screen briefly, so that the game shows its touch controls.
    void ShowTouchControls() {
        Touch(PointerChange::Kind::Down, 9, {640, 600});
        Touch(PointerChange::Kind::Up, 9, {640, 600});
        Play(0.3);
    }
    void Tap(const platform::Control& control, double seconds) {
        Touch(PointerChange::Kind::Down, 0, PlaceOf(control));
        Play(seconds);
        Touch(PointerChange::Kind::Up, 0, PlaceOf(control));
    }
    void Hold(Key key, double seconds) {
        host.Input().SetKey(key, true);
        Play(seconds);
        host.Input().SetKey(key, false);
    }
    /// Returns how many metres the middle of the picture is from the enemy's chest.
    float DistanceToEnemy() {
        const core::Ray aim = Get<ICameraSwitchController>().Current()->GetAim();
        const core::Vector3 chest = Of<physics::PhysTransform>(enemy).Position() + Chest;
        return (chest - aim.Origin).cross(aim.Direction).length();
    }

    static inline const core::Vector3 Chest{0, 1.1f, 0};
};

/// A finger that goes down, moves at a constant speed and is lifted.
struct Trace {
    double from; // `from` and `to` are in seconds since the start of the test case
    double to;
    Vector2 start; // measured from the lower left corner of the screen
    Vector2 movement;
};

} // namespace

TEST(Controls, StopAimingWhenTheMatchEnds) {
    ControlledMatch match;
    const auto& hands = match.Get<weapons::IAimingHelper>();
    match.host.Input().CaptureMouse(true);
    match.host.Input().SetKey(Key::MouseRight, true);
    match.Play(0.5);
    EXPECT_TRUE(hands.IsAiming(match.self));
    match.Get<match::ITimer>().SetTime(0.1f);
    match.Play(1);
    EXPECT_FALSE(hands.IsAiming(match.self)) << "aiming must end even though the button is still held";
    match.Get<PlayerControls>().Aim();
    match.Play(0.2);
    EXPECT_FALSE(hands.IsAiming(match.self));
}

TEST(Controls, ReloadDuringAMeleeAttackEvenIfTheAimButtonIsHeld) {
    ControlledMatch match;
    const auto& arms = match.Of<weapons::ArmsContext>(match.self);
    arms.Weapon->WeaponInstance->MagazineAmount = 1;
    match.host.Input().CaptureMouse(true);
    match.host.Input().SetKey(Key::MouseRight, true);
    match.Play(0.5);
    match.Hold(Key::C, 0.05);
    match.Play(0.05);
    ASSERT_TRUE(arms.IsQuickAttacking);
    match.Hold(Key::R, 0.05);
    EXPECT_EQ(arms.CurrentState, weapons::EArmsState::Reloading);
}

TEST(Controls, RespondToTouchTheSameWayAtAnyFrameRate) {
    constexpr Vector2 Free{700, 500};    // an area that is only used to look around
    constexpr Vector2 Fire{1078, 182};   // the fire button
    constexpr Vector2 Strike{1076, 306}; // the melee button; dragging on it doesn't turn the view
    constexpr Vector2 Stick{200, 200};
    constexpr double Step = 1.0 / 6; // a whole number of frames at both frame rates
    const struct {
        const char* what;
        std::vector<Trace> fingers;
        Vector2 degrees; // by how much the view turns
        Vector2 move;    // final position of the stick
        bool fires;
    } rows[] = {
        {"a drag turns the view", {{0, 3 * Step, Free, {120, 40}}}, {120, 15}, {}, false},
        {"the newest finger turns the view",
         {{0, 3 * Step, Free, {90, 0}}, {Step, 2 * Step, {500, 400}, {-20, 0}}},
         {30 - 20 + 30, 0},
         {},
         false},
        {"the fire finger turns the view as well", {{0, 3 * Step, Fire, {-60, 0}}}, {-60, 0}, {}, true},
        {"a tap doesn't interrupt turning",
         {{0, 3 * Step, Free, {90, 0}}, {Step, 2 * Step, Strike, {-20, 0}}},
         {90, 0},
         {},
         false},
        {"beyond its edge, the stick has its full deflection",
         {{0, 3 * Step, Stick, {-300, 400}}},
         {},
         {-0.6f, 0.8f},
         false},
        {"nearly straight ahead counts as straight", {{0, 3 * Step, Stick, {14, 70}}}, {}, {0, 0.5f}, false},
    };
    for (const double framesPerSecond : {30, 144}) {
        for (const auto& row : rows) {
            core::SeedProcess(1);
            ControlledMatch match(framesPerSecond);
            match.Get<PlayerControlsSettings>().Sensitivity = {80, 30};
            match.ShowTouchControls();
            const_cast<WeaponButtonsPanelView&>(match.View<WeaponButtonsPanelView>()).SetQuickAttackButtonEnabled(true);
            match.Play(0.2);
            const int32_t rounds = match.Of<weapons::Weapon>(match.self).WeaponInstance->MagazineAmount;
            const core::Vector2 before = match.Of<players::Body>(match.self).Look;
            Vector2 move;
            const int frames = static_cast<int>(std::lround(3 * Step * framesPerSecond));
            for (int frame = 0; frame <= frames; ++frame) {
                const double now = frame / framesPerSecond;
                for (size_t finger = 0; finger < row.fingers.size(); ++finger) {
                    const auto& [from, to, start, movement] = row.fingers[finger];
                    constexpr double Slack = 1e-6;
                    const auto share = static_cast<float>((now - from) / (to - from));
                    const int id = static_cast<int>(finger);
                    if (std::abs(now - from) < Slack) {
                        match.Touch(PointerChange::Kind::Down, id, start);
                    } else if (now > from && now < to + Slack) {
                        match.Touch(PointerChange::Kind::Move, id, start + movement * share);
                    }
                    if (std::abs(now - to) < Slack && frame < frames) {
                        match.Touch(PointerChange::Kind::Up, id, start + movement);
                    }
                }
                match.Play(match.frameSeconds / 2); // plays exactly one frame, because Play rounds up to whole frames
                move = match.Get<PlayerControls>().Move.AsVector2();
            }
            const core::Vector2 turned = match.Of<players::Body>(match.self).Look - before;
            EXPECT_NEAR(std::remainder(turned.x - row.degrees.x, 360.0f), 0, 0.1f) << row.what << framesPerSecond;
            EXPECT_NEAR(turned.y, row.degrees.y, 0.1f) << row.what << framesPerSecond;
            EXPECT_NEAR(move.x, row.move.x, 0.01f) << row.what << framesPerSecond;
            EXPECT_NEAR(move.y, row.move.y, 0.01f) << row.what << framesPerSecond;
            EXPECT_EQ(match.Of<weapons::Weapon>(match.self).WeaponInstance->MagazineAmount < rounds, row.fires)
                << row.what << framesPerSecond;
        }
    }
}

TEST(Controls, SendTheSameCommandsFromEveryInputDevice) {
    using Commands = std::vector<EInputCommand>;
    const auto commandsOf = [](auto play) {
        core::SeedProcess(1);
        ControlledMatch match;
        match.Get<inventory::IActiveAbilitiesController>().SelectAbility(match.self,
                                                                         {inventory::AbilityId("Shield"), 1});
        match.Of<players::Character>(match.self).AbilityCharge = 100;
        match.host.Input().SetStick(PadStick::Left, {0, 0.2f}); // connects a gamepad; the next line releases its stick
        match.host.Input().SetStick(PadStick::Left, {});
        match.ShowTouchControls();
        Commands commands;
        core::Lifetime subscriptions;
        match.Get<players::IPlayerInputHandler>().InputCommand.Subscribe(
            subscriptions, [&](core::EntityId, const players::UnprocessedPlayerInputRudp& input) {
                const bool isOfDevice = input.InputCommand == EInputCommand::SetFireWeaponMode ||
                                        input.InputCommand == EInputCommand::SetAimingAssist;
                if (!isOfDevice && (commands.empty() || commands.back() != input.InputCommand)) {
                    commands.push_back(input.InputCommand);
                }
            });
        play(match);
        return commands;
    };
    const auto pressKeys = [&](std::initializer_list<Key> keys) {
        return commandsOf([&](ControlledMatch& match) {
            for (const Key key : keys) {
                match.Hold(key, 0.05);
                match.Play(1.2);
            }
        });
    };
    const Commands wanted{EInputCommand::Jump,          EInputCommand::ChangeWeapon,     EInputCommand::QuickAttack,
                          EInputCommand::UseConsumable, EInputCommand::UseActiveAbility, EInputCommand::Aim};
    EXPECT_EQ(pressKeys({Key::Space, Key::Digit2, Key::C, Key::G, Key::Q, Key::MouseRight}), wanted);
    EXPECT_EQ(pressKeys({Key::PadAccept, Key::PadNorth, Key::PadBack, Key::PadRightShoulder, Key::PadLeftShoulder,
                         Key::PadLeftTrigger}),
              wanted);
    EXPECT_EQ(commandsOf([](ControlledMatch& match) {
                  const auto& weapons = match.View<WeaponButtonsPanelView>();
                  match.Tap(match.View<JumpButtonPanelView>().jumpButton, 0.05);
                  match.Play(1.2);
                  match.Tap(match.View<BottomPanelView>().weaponButton, 0.05);
                  match.Play(1.2);
                  const_cast<WeaponButtonsPanelView&>(weapons).SetQuickAttackButtonEnabled(true);
                  match.Play(0.2);
                  match.Tap(weapons.quickAttackButtonRight, 0.05);
                  match.Play(1.2);
                  match.Tap(match.View<ConsumablesButtonPanelView>().consumable.button, 0.05);
                  match.Play(1.2);
                  match.Tap(match.View<AbilityButtonPanelView>().ability.button, 0.05);
                  match.Play(1.2);
                  match.Tap(weapons.aimButton, 0.05);
                  match.Play(1.2);
              }),
              wanted);
}

TEST(Controls, ReactToTheKeyForEachAction) {
    using shell::KeyAction;
    core::SeedProcess(1);
    ControlledMatch match;
    platform::Input& input = match.host.Input();
    const auto keyFor = [](KeyAction use) {
        for (int key = 0; key < static_cast<int>(Key::Count); ++key) {
            platform::Input trialInput;
            trialInput.CaptureMouse(true);
            trialInput.SetKey(static_cast<Key>(key), true);
            if (IsDown(trialInput, use)) {
                return static_cast<Key>(key);
            }
        }
        return Key::Count;
    };
    int commandCount = 0;
    core::Lifetime subscriptions;
    match.Get<players::IPlayerInputHandler>().InputCommand.Subscribe(
        subscriptions, [&](core::EntityId player, const players::UnprocessedPlayerInputRudp&) {
            commandCount += player == match.self;
        });
    auto& controls = match.Get<PlayerControls>();
    auto& screen = match.Get<UiControls>();
    for (core::Event<>* event :
         {&controls.Reload, &screen.TakeOfferedWeapon, &screen.SwitchCamera, &screen.OpenSettings}) {
        event->Subscribe(subscriptions, [&] { ++commandCount; });
    }
    for (int use = 0; use < static_cast<int>(KeyAction::Count); ++use) {
        input.CaptureMouse(true);
        input.SetKey(Key::W, static_cast<KeyAction>(use) == KeyAction::Sprint);
        // Select the second weapon first, so that the key for the first one has an effect.
        input.SetKey(Key::Digit2, static_cast<KeyAction>(use) == KeyAction::FirstWeapon);
        match.Play(1.2);
        commandCount = 0;
        input.SetKey(keyFor(static_cast<KeyAction>(use)), true);
        match.Play(0.6);
        commandCount += use <= static_cast<int>(KeyAction::Right) && !players::IsEmpty(controls.Move.AsVector2());
        input.ReleaseAll();
        EXPECT_GT(commandCount, 0) << use;
    }
}

TEST(Controls, ObeyTheNewerOfTwoOppositeKeys) {
    const struct {
        std::initializer_list<Key> keys;
        Vector2 move;
    } rows[] = {{{Key::A}, {-1, 0}},
                {{Key::A, Key::D}, {1, 0}},
                {{Key::D, Key::A}, {-1, 0}},
                {{Key::W}, {0, 1}},
                {{Key::W, Key::S}, {0, -1}},
                {{Key::S, Key::W}, {0, 1}},
                {{Key::W, Key::A, Key::S, Key::D}, {1, -1}}};
    core::SeedProcess(1);
    ControlledMatch match;
    const auto& controls = match.Get<PlayerControls>();
    for (const auto& [keys, move] : rows) {
        for (const Key key : keys) {
            match.host.Input().SetKey(key, true);
        }
        match.Play(0.1);
        EXPECT_EQ(controls.Move.AsVector2().x, move.x);
        EXPECT_EQ(controls.Move.AsVector2().y, move.y);
        for (const Key key : keys) {
            match.host.Input().SetKey(key, false);
        }
    }
    const auto sideways = [&](Key key, bool isDown) {
        match.host.Input().SetKey(key, isDown);
        match.Play(0.1);
        return controls.Move.AsVector2().x;
    };
    EXPECT_EQ(sideways(Key::D, true), 1);
    EXPECT_EQ(sideways(Key::A, true), -1);
    EXPECT_EQ(sideways(Key::A, false), 1) << "the older key is still held";
    match.Get<MainWindowPresenter>().Unsubscribe(); // the menu is open
    sideways(Key::D, false);
    sideways(Key::A, true);
    sideways(Key::D, true);
    match.Get<MainWindowPresenter>().Subscribe();
    EXPECT_EQ(sideways(Key::W, true), 1);
    match.host.Input().ReleaseAll(); // the window has lost the focus
    EXPECT_EQ(sideways(Key::A, true), -1);
}

TEST(Controls, JumpAgainEvenIfThePlayerHasLandedEarly) {
    ControlledMatch match;
    match.Place(match.self, {-16, 0, -23.5f}); // at the foot of a ramp
    match.host.Input().SetKey(Key::W, true);
    match.Play(0.9);
    match.Hold(Key::Space, 0.05);
    match.Play(0.25);
    const auto& body = match.Of<players::PlayerRigidbody>(match.self);
    ASSERT_TRUE(body.IsGrounded);
    match.Hold(Key::Space, 0.05);
    float fastest = 0;
    match.Play(0.3, [&] { fastest = std::max(fastest, body.Velocity.y()); });
    EXPECT_GT(fastest, 4);
}

TEST(Controls, SwitchTheCameraByTouchAndKeyExceptWhileAiming) {
    ControlledMatch match;
    const auto& cameras = match.Get<ICameraSwitchController>();
    match.Touch(PointerChange::Kind::Down, 0, {640, 600});
    match.Touch(PointerChange::Kind::Up, 0, {640, 600});
    match.Play(0.1);
    match.Tap(match.View<TopButtonsPanelView>().switchCameraButton, 0.05);
    match.Play(0.1);
    EXPECT_EQ(cameras.Current()->Id(), CameraIds::Tps);
    match.Hold(Key::V, 0.1);
    EXPECT_EQ(cameras.Current()->Id(), CameraIds::Fps);
    EXPECT_FALSE(match.View<TopButtonsPanelView>().switchCameraButton.Object().IsActive());

    match.host.Input().SetKey(Key::MouseRight, true);
    match.Play(0.5);
    ASSERT_EQ(cameras.Current()->Id(), CameraIds::Aim);
    match.Hold(Key::V, 0.1);
    EXPECT_EQ(cameras.Current()->Id(), CameraIds::Aim);
    match.host.Input().SetKey(Key::MouseRight, false);
    match.Play(0.5);
    match.Hold(Key::V, 0.1);
    match.Get<match::ITimer>().SetTime(0.1f);
    match.Play(1);
    match.Hold(Key::V, 0.1);
    EXPECT_EQ(cameras.Current()->Id(), CameraIds::Tps) << "the end of the match is shown in third person";
}

TEST(Controls, KeepTheCrosshairOnTheEnemyWhenTheViewMovesToTheEyesOrBack) {
    ControlledMatch match;
    const core::Vector3& chest = ControlledMatch::Chest;
    const auto& cameras = match.Get<ICameraSwitchController>();
    const auto press = [&](Key key, bool isDown) {
        match.host.Input().SetKey(key, isDown);
        match.Play(match.frameSeconds);
    };
    match.host.Input().CaptureMouse(true);
    match.Hold(Key::V, 0.1);
    for (const float pitch : {-4.0f, -9.0f, -14.0f, -32.0f}) { // 17 to 2 metres away
        match.Of<players::Body>(match.self).Look = {0, pitch};
        match.Play(0.5);
        const core::Ray view = cameras.Current()->GetAim();
        // Where the line of sight is as high as a chest.
        const core::Vector3 far = view.GetPoint((chest.y() - view.Origin.y()) / view.Direction.y());
        match.Place(match.enemy, far - chest);
        match.Play(0.2);
        ASSERT_LT(match.DistanceToEnemy(), 0.1f) << pitch;

        press(Key::MouseRight, true);
        ASSERT_NE(cameras.Current()->Id(), CameraIds::Tps);
        EXPECT_LT(match.DistanceToEnemy(), 0.2f) << pitch;
        press(Key::MouseRight, false);
        ASSERT_EQ(cameras.Current()->Id(), CameraIds::Tps);
        EXPECT_LT(match.DistanceToEnemy(), 0.2f) << pitch;
        for (const CameraId& next : {CameraIds::Fps, CameraIds::Tps}) {
            press(Key::V, true);
            ASSERT_EQ(cameras.Current()->Id(), next);
            EXPECT_LT(match.DistanceToEnemy(), 0.2f) << pitch << ", in the same frame";
            press(Key::V, false);
            EXPECT_LT(match.DistanceToEnemy(), 0.2f) << pitch;
        }
    }
}

TEST(Controls, KeepTheCrosshairOnTheEnemyEvenIfTheCameraWasLastAtAWall) {
    ControlledMatch match;
    const core::Vector3 stand(22, 0, -35);
    match.Hold(Key::V, 0.1);
    match.Place(match.self, {23.45f, 0, -35}); // with a wall on the right
    match.Play(0.5);
    match.Hold(Key::V, 0.1);
    match.Place(match.self, stand);
    match.Place(match.enemy, stand + core::Vector3(0, 0, 8));
    match.Of<players::Body>(match.self).Look = {0, -2.6f};
    match.Play(0.1);
    ASSERT_LT(match.DistanceToEnemy(), 0.1f);
    match.Hold(Key::V, 0.5);
    ASSERT_EQ(match.Get<ICameraSwitchController>().Current()->Id(), CameraIds::Tps);
    EXPECT_LT(match.DistanceToEnemy(), 0.2f);
}

TEST(Controls, DoNotTurnPlayersWhenWallsPushTheCameraToTheirEyes) {
    ControlledMatch match;
    match.Hold(Key::V, 0.1);
    const core::Vector2 look = match.Of<players::Body>(match.self).Look;
    for (const core::Vector2 offset : {core::Vector2(), core::Vector2{0.8f, 0.65f}}) {
        match.Get<TpsCameraController>().SetSideOffset(offset);
        match.Play(0.2);
        EXPECT_EQ(match.Of<players::Body>(match.self).Look, look);
    }
}

TEST(Controls, DoNotTurnPlayersWhenTheyRespawnOrTheMatchEnds) {
    ControlledMatch match;
    match.Hold(Key::V, 0.1);
    match.Play(0.5);
    const auto& character = match.Of<players::Character>(match.self);
    match.Get<players::IDamageController>().AddDamage(match.self, {.Dealer = match.enemy, .Amount = 1000});
    match.Play(0.1);
    ASSERT_FALSE(IsAlive(character));
    for (int frame = 0; frame < 1200 && !IsAlive(character); ++frame) {
        match.Play(match.frameSeconds);
    }
    ASSERT_TRUE(IsAlive(character));
    const core::Vector2 look = match.Of<players::Body>(match.self).Look;
    match.Play(0.3);
    EXPECT_EQ(match.Of<players::Body>(match.self).Look, look);
    match.Get<match::ITimer>().SetTime(0.1f);
    match.Play(1);
    ASSERT_EQ(match.Get<ICameraSwitchController>().Current()->Id(), CameraIds::Tps);
    EXPECT_EQ(match.Of<players::Body>(match.self).Look, look);
}

TEST(Controls, KeepTheCrosshairOnItsTargetWhenSightsAreLoweredAfterATurn) {
    ControlledMatch match;
    const auto& cameras = match.Get<ICameraSwitchController>();
    core::Vector2& look = match.Of<players::Body>(match.self).Look;
    match.host.Input().CaptureMouse(true);
    match.Hold(Key::V, 0.1);
    look = {0, -30}; // at the ground nearby
    match.Play(0.5);
    match.host.Input().SetKey(Key::MouseRight, true);
    match.Play(0.3);
    look = {0, 0};
    match.Play(0.3);
    const core::Ray sights = cameras.Current()->GetAim();
    physics::RaycastHitResult target;
    ASSERT_TRUE(match.Get<physics::IPhysAPI>().Raycast(sights.Origin, sights.Direction, target, 100,
                                                       physics::LayerMasks::Map()));
    ASSERT_GT(target.distance, 10);

    match.host.Input().SetKey(Key::MouseRight, false);
    match.Play(match.frameSeconds);
    ASSERT_EQ(cameras.Current()->Id(), CameraIds::Tps);
    const core::Ray view = cameras.Current()->GetAim();
    EXPECT_LT((target.point - view.Origin).cross(view.Direction).length(), 0.2f);
}

TEST(ThirdPersonCamera, GlidesPastCornersThatHideThePlayer) {
    constexpr float MaxStep = 0.15f; // metres per frame
    ControlledMatch match;
    CameraArm arm({0.8f, 0.65f, -3.4f}, match.Get<physics::IPhysAPI>());
    platform::RigView eyes{{-1.4f, 1.45f, 9.8f}, core::QuaternionUtility::RotationYawPitchRollDeg({0, 164, 0})};
    std::vector<core::Vector3> offsets;
    for (int frame = 0; frame < 15; ++frame) {
        platform::RigView view = eyes;
        arm.Apply(view, 1 / 60.0f);
        offsets.push_back(view.position - eyes.position);
        EXPECT_LT(offsets.back().distance(offsets[std::max(frame - 1, 0)]), MaxStep) << "in frame " << frame;
        eyes.position += core::Vector3(0.06f, 0, 0.02f); // runs past a crate
    }
    EXPECT_LT(offsets.back().length(), offsets.front().length() - 0.3f) << "the crate would hide the player";
}

TEST(ThirdPersonCamera, StaysBehindPlayersWhoJumpBelowACeiling) {
    ControlledMatch match;
    CameraArm arm({0.8f, 0.65f, -3.4f}, match.Get<physics::IPhysAPI>());
    for (int frame = 0; frame < 30; ++frame) {
        const core::Vector3 eyes(-19.7f, 1.45f + 0.4f * std::sin(static_cast<float>(frame) / 10), -9.5f);
        platform::RigView view{eyes, core::QuaternionUtility::RotationYawPitchRollDeg({3, 81, 0})}; // slightly down
        arm.Apply(view, 1 / 60.0f);
        EXPECT_GT(view.position.distance(eyes), 3) << "in frame " << frame;
    }
}

TEST(Controls, StartMeleeAttacksAutomaticallyIfTheSettingForTheDeviceIsOn) {
    using enum shell::EQuickMeleeAttackKind;
    core::SeedProcess(1);
    ControlledMatch match;
    EXPECT_EQ(match.Controls().KeysQuickMeleeAttackKind, Manual)
        << "with keys or a gamepad, manual attacks are the default";
    int attacks = 0;
    core::Lifetime subscriptions;
    match.Get<players::IPlayerInputHandler>().InputCommand.Subscribe(
        subscriptions, [&](core::EntityId, const players::UnprocessedPlayerInputRudp& input) {
            attacks += input.InputCommand == EInputCommand::QuickAttack;
        });
    for (const bool isTouch : {false, true}) {
        if (isTouch) {
            match.Touch(PointerChange::Kind::Down, 0, {640, 600});
            match.Play(0.1);
        }
        for (const auto kind : {Manual, Auto}) {
            match.Controls().KeysQuickMeleeAttackKind = isTouch ? Manual : kind;
            match.Controls().QuickMeleeAttackKind = isTouch ? kind : Manual;
            attacks = 0;
            match.Get<players::IPlayerBus>().Fire(weapons::QuickAttackSignal{true});
            EXPECT_EQ(attacks, kind == Auto) << isTouch;
        }
    }
}

TEST(Controls, AdaptToTheLastDeviceUsed) {
    ControlledMatch match;
    const auto mode = [&] { return match.Of<weapons::Weapon>(match.self).FireModeModel.FireMode; };
    const auto helps = [&] { return match.Of<weapons::AimingZones>(match.self).IsAimingAssistActive; };
    match.Controls().SetShootingKind(weapons::EWeaponFireMode::Auto);
    match.Controls().SetAimingAssist(true);
    match.Play(0.1);
    EXPECT_EQ(mode(), weapons::EWeaponFireMode::Manual);
    EXPECT_FALSE(helps());
    EXPECT_FALSE(match.View<JumpButtonPanelView>().jumpButton.Object().IsActive());

    match.host.Input().SetStick(PadStick::Right, {1, 0});
    match.Play(0.1);
    EXPECT_EQ(mode(), weapons::EWeaponFireMode::Manual);
    EXPECT_TRUE(helps());
    match.Controls().SetAimingAssist(false);
    match.Play(0.1);
    EXPECT_FALSE(helps()) << "the player has switched it off";
    match.Controls().SetAimingAssist(true);
    match.host.Input().SetStick(PadStick::Right, {});

    match.Touch(PointerChange::Kind::Down, 0, {640, 600});
    match.Play(0.1);
    EXPECT_EQ(mode(), weapons::EWeaponFireMode::Auto);
    EXPECT_TRUE(helps());
    EXPECT_TRUE(match.View<JumpButtonPanelView>().jumpButton.Object().IsActive());

    match.Hold(Key::B, 0.1);
    EXPECT_EQ(mode(), weapons::EWeaponFireMode::Auto) << "the key changes the fire mode for keyboard and mouse";
    EXPECT_EQ(match.Controls().MouseShootingKind, weapons::EWeaponFireMode::Auto);
    EXPECT_FALSE(helps());
}

TEST(Controls, AnnounceAutoFireAndTheKeyThatTurnsItOff) {
    ControlledMatch match;
    std::string announced;
    core::Lifetime subscriptions;
    match.Get<IAnnouncementService>().OnActivationAnnouncement.Subscribe(
        subscriptions, [&](const Announcement& announcement) { announced = announcement.Text.ToText(); });
    match.Hold(Key::B, 0.1);
    EXPECT_EQ(announced, "Auto-fire on: B turns it off");
}

TEST(Controls, FireEvenIfAClickOrTapIsShorterThanAFrame) {
    ControlledMatch match(10);
    const auto& buttons = match.View<WeaponButtonsPanelView>();
    const auto rounds = [&] { return match.Of<weapons::Weapon>(match.self).WeaponInstance->MagazineAmount; };
    const auto click = [&] {
        const int32_t before = rounds();
        match.host.Input().SetKey(Key::MouseLeft, true);
        match.host.Input().SetKey(Key::MouseLeft, false);
        match.Play(0.5);
        return before - rounds();
    };
    EXPECT_GT(click(), 0);
    match.Hold(Key::B, 0.1);
    EXPECT_GT(click(), 0) << "auto-fire must react to clicks as well";

    match.ShowTouchControls();
    core::Lifetime subscriptions;
    int presses = 0;
    match.host.Interface().OnPress.Subscribe(subscriptions, [&](const platform::PointerTarget&) { ++presses; });
    const int32_t before = rounds();
    match.Touch(PointerChange::Kind::Down, 0, match.PlaceOf(buttons.rightFireButton));
    match.Touch(PointerChange::Kind::Up, 0, match.PlaceOf(buttons.rightFireButton));
    match.Play(0.5);
    EXPECT_LT(rounds(), before);
    EXPECT_EQ(presses, 0) << "a shot must not play the click of a window's button";
}

TEST(Controls, RaiseTheSightsOfAWeaponIfTheAimButtonIsTappedWhileItIsBeingDrawn) {
    ControlledMatch match;
    match.ShowTouchControls();
    for (const int taps : {1, 2}) {
        match.Get<PlayerControls>().ChangeWeapon();
        match.Play(0.2);
        for (int tap = 0; tap < taps; ++tap) {
            match.Tap(match.View<WeaponButtonsPanelView>().aimButton, 0.05);
            match.Play(0.05);
        }
        match.Play(1);
        EXPECT_EQ(match.Of<weapons::Weapon>(match.self).WasAiming, taps == 1) << "the second tap cancels the first";
    }
}

TEST(Controls, ChangeAndReloadWeaponsByTouchWithoutTheClickOfAWindowsButton) {
    ControlledMatch match;
    match.ShowTouchControls();
    core::Lifetime subscriptions;
    int clicks = 0;
    match.host.Interface().OnPress.Subscribe(subscriptions, [&](const platform::PointerTarget&) { ++clicks; });
    const auto& panel = match.View<BottomPanelView>();
    const auto& hands = match.Of<weapons::Weapon>(match.self);
    const int32_t slot = hands.WeaponSlotIndex;
    match.Tap(panel.weaponButton, 0.05);
    match.Play(1.5);
    EXPECT_NE(hands.WeaponSlotIndex, slot);
    hands.WeaponInstance->MagazineAmount = 1;
    match.Tap(panel.reloadButton, 0.05);
    match.Play(0.1);
    EXPECT_TRUE(match.Get<weapons::IPlayerArmsHelper>().IsReloadingState(match.self));
    EXPECT_EQ(clicks, 0);
}

TEST(Controls, IgnoreInputWhileTheMenuIsOpenAndApplyItsSettingsAfterwards) {
    ControlledMatch match;
    const auto touch = [&] {
        match.Touch(PointerChange::Kind::Down, 0, {640, 600});
        match.Play(0.1);
        match.Touch(PointerChange::Kind::Up, 0, {640, 600});
    };
    touch();
    match.Get<MainWindowPresenter>().Unsubscribe();
    match.Controls().SetShootingKind(weapons::EWeaponFireMode::Auto);
    touch();
    match.Hold(Key::Digit3, 0.1);
    match.Hold(Key::B, 0.1);
    match.Get<MainWindowPresenter>().Subscribe();
    touch();
    const auto& hands = match.Of<weapons::Weapon>(match.self);
    EXPECT_TRUE(hands.WeaponInstance) << "input must not drop the weapon while the menu is open";
    EXPECT_EQ(match.Controls().MouseShootingKind, weapons::EWeaponFireMode::Manual);
    EXPECT_EQ(hands.FireModeModel.FireMode, weapons::EWeaponFireMode::Auto);
}

TEST(Controls, KeepThePlayerFlyingWhileTheJetpackButtonIsTouched) {
    ControlledMatch match;
    const auto flies = [&] {
        return match.Of<players::CharacterContext>(match.self).CurrentState == players::ECharacterState::JetpackFlying;
    };
    match.ShowTouchControls();
    const auto& fly = match.View<JumpButtonPanelView>().flyButton;
    match.Touch(PointerChange::Kind::Down, 0, match.PlaceOf(fly));
    match.Play(1);
    EXPECT_TRUE(flies());
    EXPECT_GT(match.View<JumpButtonPanelView>().spent.fill.amount, 0.05f);
    match.Touch(PointerChange::Kind::Up, 0, match.PlaceOf(fly));
    match.Play(0.1);
    EXPECT_FALSE(flies());
    match.Get<PlayerControls>().CanFly = false;
    match.Play(0.1);
    EXPECT_FALSE(fly.Object().IsActive());
}

TEST(Controls, KeepRespondingToThumbsHeldDownThroughARespawn) {
    ControlledMatch match;
    const auto& controls = match.Get<PlayerControls>();
    auto& panels = match.Get<IPanelsFsm>();
    match.ShowTouchControls();
    match.Touch(PointerChange::Kind::Down, 0, {200, 200});
    match.Touch(PointerChange::Kind::Move, 0, {200, 340});
    match.Touch(PointerChange::Kind::Down, 1, {760, 400});
    match.Play(0.1);
    ASSERT_GT(controls.Move.AsVector2().y, 0.9f);
    panels.Switch(EPanelsFsmState::Respawn);
    match.Play(0.5);
    EXPECT_EQ(controls.Move.AsVector2(), core::Vector2());
    panels.Switch(EPanelsFsmState::Deathmatch);
    match.Play(0.1);
    EXPECT_GT(controls.Move.AsVector2().y, 0.9f)
        << "a thumb that stays on the stick must work like a key that is still held";
    const core::Vector2 before = match.Of<players::Body>(match.self).Look;
    match.Touch(PointerChange::Kind::Move, 1, {800, 400});
    match.Play(0.1);
    EXPECT_GT(match.Of<players::Body>(match.self).Look.x, before.x + 20);
    match.Touch(PointerChange::Kind::Up, 0, {200, 340});
    match.Play(0.1);
    EXPECT_EQ(controls.Move.AsVector2(), core::Vector2());
}

TEST(Controls, KeepFiringAndFlyingWithThumbsHeldDownThroughInterruptions) {
    ControlledMatch match;
    auto& controls = match.Get<PlayerControls>();
    core::Lifetime subscriptions;
    int attacks = 0;
    int jumps = 0;
    controls.Attack.Subscribe(subscriptions, [&] { ++attacks; });
    controls.Jump.Subscribe(subscriptions, [&] { ++jumps; });
    match.ShowTouchControls();
    const auto& jumpButtons = match.View<JumpButtonPanelView>();
    match.Touch(PointerChange::Kind::Down, 0, match.PlaceOf(match.View<WeaponButtonsPanelView>().rightFireButton));
    match.Touch(PointerChange::Kind::Down, 1, match.PlaceOf(jumpButtons.flyButton));
    match.Touch(PointerChange::Kind::Down, 2, match.PlaceOf(jumpButtons.jumpButton));
    match.Play(0.1);
    const std::pair<const char*, std::function<void()>> interruptions[] = {
        {"menu",
         [&] {
             match.Get<MainWindowPresenter>().Hide();
             match.Play(0.3);
             match.Get<MainWindowPresenter>().Show();
         }},
        {"respawn",
         [&] {
             match.Get<IPanelsFsm>().Switch(EPanelsFsmState::Respawn);
             match.Play(0.3);
             match.Get<IPanelsFsm>().Switch(EPanelsFsmState::Deathmatch);
         }},
        {"other device", [&] {
             match.Hold(Key::W, 0.3);
             match.Touch(PointerChange::Kind::Move, 0, match.PlaceOf(match.View<WeaponButtonsPanelView>().aimButton));
         }}};
    for (const auto& [name, interrupt] : interruptions) {
        SCOPED_TRACE(name);
        interrupt();
        match.Play(0.1);
        attacks = 0;
        match.Play(0.1);
        EXPECT_GT(attacks, 0);
        EXPECT_TRUE(controls.Held.Fly);
    }
    EXPECT_EQ(jumps, 1) << "each jump needs a new press";
}

TEST(Controls, OnlyTurnTheViewWithFingersThatWentDownBeforeTheButtonsAppeared) {
    ControlledMatch match;
    auto& controls = match.Get<PlayerControls>();
    core::Lifetime subscriptions;
    int attacks = 0;
    controls.Attack.Subscribe(subscriptions, [&] { ++attacks; });
    match.ShowTouchControls();
    const Vector2 fire = match.PlaceOf(match.View<WeaponButtonsPanelView>().rightFireButton);
    const Vector2 fly = match.PlaceOf(match.View<JumpButtonPanelView>().flyButton);
    auto& window = match.Get<MainWindowPresenter>();
    for (int time = 0; time < 2; ++time) { // the second time, the fingers have already been on the buttons for a while
        window.Hide();
        match.Play(0.3);
        match.Touch(PointerChange::Kind::Down, 0, fly);
        match.Touch(PointerChange::Kind::Down, 1, fire);
        window.Show();
        match.Play(0.5);
        EXPECT_EQ(attacks, 0);
        EXPECT_FALSE(controls.Held.Fly);
    }
    const float yaw = match.Of<players::Body>(match.self).Look.x;
    match.Touch(PointerChange::Kind::Move, 1, fire + Vector2{40, 0});
    match.Play(0.1);
    EXPECT_GT(match.Of<players::Body>(match.self).Look.x, yaw + 20);
}

TEST(Controls, ApplyTouchSettingsImmediately) {
    ControlledMatch match;
    match.ShowTouchControls();
    const auto& buttons = match.View<WeaponButtonsPanelView>();
    const auto& stick = match.View<TouchInputPanelView>().background;
    match.Controls().SetFireButtonsKind(shell::EFireButtonsKind::Both);
    match.Controls().MovementStickSize = 100;
    match.Play(0.1);
    EXPECT_TRUE(buttons.leftFireButton.Object().IsActive() && buttons.rightFireButton.Object().IsActive());
    EXPECT_FLOAT_EQ(stick.Object().LocalScale().x(), 2);
}

TEST(Controls, EndAFlightWhenStaminaRunsOutAndStartAnotherOnlyOnANewKeyPress) {
    ControlledMatch match;
    const auto flies = [&] {
        return match.Of<players::CharacterContext>(match.self).CurrentState == players::ECharacterState::JetpackFlying;
    };
    const auto& gauge = match.View<BottomPanelView>().stamina.row.Object();
    EXPECT_FALSE(gauge.IsActive());
    match.host.Input().SetKey(Key::F, true);
    match.Play(5);
    EXPECT_TRUE(flies());
    EXPECT_TRUE(gauge.IsActive());
    match.Play(2);
    EXPECT_FALSE(flies());
    match.Play(8);
    EXPECT_FALSE(flies()) << "the key is still held, but hasn't been pressed again";
    match.host.Input().SetKey(Key::F, false);
    match.Play(0.1);
    match.Hold(Key::F, 0.5);
    EXPECT_TRUE(flies());
    match.Play(15);
    EXPECT_FALSE(gauge.IsActive()) << "stamina has recovered";
}

TEST(Controls, IgnoreForbiddenCommands) {
    ControlledMatch match;
    auto& controls = match.Get<PlayerControls>();
    const float ground = match.Of<physics::PhysTransform>(match.self).Position().y();
    float highest = 0;
    const auto jump = [&] {
        highest = 0;
        match.host.Input().SetKey(Key::Space, true);
        match.Play(0.6, [&] {
            highest = std::max(highest, match.Of<physics::PhysTransform>(match.self).Position().y() - ground);
        });
        match.host.Input().SetKey(Key::Space, false);
        match.Play(0.6);
    };
    controls.Allow(EInputCommand::Jump, false);
    jump();
    EXPECT_LT(highest, 0.1f);
    controls.Allow(EInputCommand::Jump, true);
    jump();
    EXPECT_GT(highest, 0.5f);
}

TEST(Controls, LimitTheWeaponButtonToOneChangePerSecondButNotTheMouseWheel) {
    ControlledMatch match;
    int changes = 0;
    core::Lifetime counting;
    match.Get<PlayerControls>().ChangeWeapon.Subscribe(counting, [&] { ++changes; });
    const auto changesBy = [&](auto change, double pause) {
        match.Play(2);
        changes = 0;
        change();
        match.Play(pause);
        change();
        match.Play(0.1);
        return changes;
    };
    const auto press = [&] { match.View<BottomPanelView>().weaponButton.OnClick(); };
    EXPECT_EQ(changesBy(press, 0.9), 1);
    EXPECT_EQ(changesBy(press, 1.05), 2);
    EXPECT_EQ(changesBy([&] { match.host.Input().TurnWheel(1); }, 0.1), 2);
}

TEST(Controls, ChangeTheWeaponOncePerNotchOfTheWheel) {
    const struct {
        const char* what;
        std::vector<float> parts; // of a notch, in the order in which they are reported
        double pause;             // seconds between them
        int changes;
    } rows[] = {{"a fine wheel", std::vector(16, 0.125f), 0.02, 2},
                {"a fine wheel, turned slowly", std::vector(8, 0.125f), 1, 1},
                {"thirds", std::vector(9, 1 / 3.0f), 0.02, 3},
                {"a touchpad with inertia", {0.1f, 0.5f, 0.7f, 0.4f, 0.2f, 0.1f, 0.05f, 0.02f, 0.01f}, 0.02, 2},
                {"a wheel that springs back", {0.5f, 0.4f, -0.2f, 0.3f}, 0.1, 1},
                {"three notches in one frame", {-3}, 0.02, 3}};
    for (const auto& [what, parts, pause, expected] : rows) {
        core::SeedProcess(1);
        ControlledMatch match;
        int changes = 0;
        core::Lifetime counting;
        match.Get<PlayerControls>().ChangeWeapon.Subscribe(counting, [&] { ++changes; });
        for (const float notches : parts) {
            match.host.Input().TurnWheel(notches);
            match.Play(pause);
        }
        EXPECT_EQ(changes, expected) << what;
    }
}

TEST(AbilityButton, ShowsProgressTowardsTheNextUse) {
    ControlledMatch match;
    match.Get<inventory::IActiveAbilitiesController>().SelectAbility(match.self, {inventory::AbilityId("Shield"), 1});
    const ActionButton& button = match.View<AbilityButtonPanelView>().ability;
    const struct {
        const char* what;
        float charge;
        float need;
        float rate; // charge gained per second
        const char* uses;
        const char* seconds;
        float cover;
    } rows[] = {{"charging", 40, 100, 5, "", "12", 0.6f},
                {"no automatic charging", 40, 100, 0, "", "", 0.6f},
                {"two uses, and half of the third", 100, 40, 0, "2", "", 0.5f},
                {"no charge needed", 0, 0, 0, "", "", 0}};
    for (const auto& row : rows) {
        match.Play(1.5, [&] { // sets the values in every frame, because the match changes the charge as well
            auto& character = match.Of<players::Character>(match.self);
            character.AbilityCharge = row.charge;
            character.CurrentModel.ChargeToActivate = row.need;
            character.CurrentModel.ChargePerSecond = row.rate;
        });
        const auto read = [](const Text& text) { return text.Object().IsActive() ? text.Get() : std::string(); };
        const Image& filler = button.firstFiller.Object().IsActive() ? button.firstFiller : button.secondaryFiller;
        EXPECT_EQ(read(button.usesCount.text), row.uses) << row.what;
        EXPECT_EQ(read(button.cooldownText), row.seconds) << row.what;
        EXPECT_NEAR(filler.fill.amount, row.cover, 0.02f) << row.what;
    }
    match.Get<PlayerControls>().Allow(EInputCommand::UseActiveAbility, false);
    match.Play(0.1);
    EXPECT_FALSE(button.face.Object().IsActive());
}

TEST(ConsumableButton, IsCoveredWhileNoUsesAreLeft) {
    ControlledMatch match;
    auto& consumable = match.Of<weapons::Consumable>(match.self);
    match.Play(30, [&] { consumable.CurrentUsesCount = 1; }); // until the item is ready
    const Image& cover = match.View<ConsumablesButtonPanelView>().consumable.firstFiller;
    EXPECT_EQ(cover.fill.amount, 0);
    consumable.CurrentUsesCount = 0;
    match.Play(0.1);
    EXPECT_EQ(cover.fill.amount, 1);
    consumable.CurrentUsesCount = 1; // as after a respawn
    match.Play(0.1);
    EXPECT_EQ(cover.fill.amount, 0);
}

} // namespace battle
