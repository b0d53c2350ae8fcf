#include "app/game/Game.h"
#include "battle/cameras/CameraControllers.h"
#include "battle/cameras/Cameras.h"
#include "battle/hud/panels/BottomPanel.h"
#include "battle/hud/panels/CrosshairPanel.h"
#include "battle/players/BodyView.h"
#include "battle/players/LocalPlayer.h"
#include "battle/players/Visibility.h"
#include "bots/AiController.h"
#include "core/LogCapture.h"
#include "core/ids/IdGenerator.h"
#include "core/math/Angles.h"
#include "core/math/QuaternionUtility.h"
#include "core/random/RandomProvider.h"
#include "debugging/view/Viewer.h"
#include "inventory/AbilityControllers.h"
#include "inventory/ActiveAbilities.h"
#include "inventory/ItemsConst.h"
#include "inventory/Loot.h"
#include "match/DebugCommands.h"
#include "match/GameTimeProvider.h"
#include "match/states/GameplayStates.h"
#include "menu/settings/BattleSettingsWindow.h"
#include "physics/PhysTransform.h"
#include "physics/queries/IPhysAPI.h"
#include "physics/queries/LayerMasks.h"
#include "platform/DriverLeaks.h"
#include "players/damage/DamageServices.h"
#include "players/movement/CharacterContext.h"
#include "players/registry/PlayerServices.h"
#include "players/signals/PlayerSignalBus.h"
#include "shell/audio/Sounds.h"
#include "weapons/Contacts.h"
#include "weapons/Explosions.h"
#include "weapons/Grenades.h"
#include "weapons/Vision.h"
#include "weapons/Weapons.h"

#include <gtest/gtest.h>

#include <cmath>

namespace app {

using platform::Key;
using players::ECharacterState;

namespace {

const core::Vector3 BeforeWall(23.4f, 0, 10); // next to the eastern wall

/// The match that is currently being played.
struct PresentMatch {
    core::Container& Container() { return game.Match(); }
    const platform::SceneObject& Camera() { return Container().Get<battle::IMainCameraProvider>().Get().Object(); }
    core::EntityId Self() { return Container().Get<battle::ILocalPlayerProvider>().EntityId(); }
    std::vector<core::EntityId> Players() {
        std::vector<core::EntityId> players;
        for (auto&& [id, player] : Container().Get<players::IPlayersDatabase>().All()) {
            players.push_back(id);
        }
        return players;
    }

    Game& game;
};

/// A player with mouse and keyboard, in a game that runs without a window.
struct Seat {
    explicit Seat(double framesPerSecond = 60, bool helpsToAim = false, const debugging::ViewSettings& view = {})
        : frameSeconds(1 / framesPerSecond),
          game({.mode = game::EGameMode::Deathmatch,
                .map = "Arena",
                .helpsToAim = helpsToAim,
                .matchTools = {debugging::InstallViewer(view)}}) {
        game.StartMatch();
        input.CaptureMouse(true);
        Play(0.1); // until all players have spawned
        self = match.Self();
    }

    template <class F>
    void Play(double seconds, F watch) {
        for (double passed = 0; passed < seconds; passed += frameSeconds) {
            host.Advance(frameSeconds);
            input.BeginFrame();
            watch();
        }
    }
    void Play(double seconds) {
        Play(seconds, [] {});
    }
    void Hold(Key key, double seconds) {
        input.SetKey(key, true);
        Play(seconds);
        input.SetKey(key, false);
    }

    /// Touches the screen on the left, where the stick is, at this height.
    void MoveThumb(platform::PointerChange::Kind kind, float height) {
        input.SetPointer(kind, {0, {200, host.Interface().Screen().y - height}});
        Play(0.1);
    }
    void Die(core::EntityId killer) {
        match.Container().Get<players::IDamageController>().AddDamage(self, {.Dealer = killer, .Amount = 9999});
    }

    /// Places a player, facing north or `yaw` degrees to the right of it.
    void Place(core::EntityId player, const core::Vector3& position, float yaw = 0) {
        match.Container().Get<players::IPlayersSpawner>().PlacePlayerToPosition(
            player, position, core::QuaternionUtility::RotationAxisDeg({0, 1, 0}, yaw));
    }

    template <class T>
    T& Of(core::EntityId player) {
        return *match.Container().Get<core::EntitiesContext>().Get<T>(player);
    }
    ECharacterState State() { return Of<players::CharacterContext>(self).CurrentState; }
    const core::Vector3& Position() { return Of<physics::PhysTransform>(self).Position(); }

    double frameSeconds;
    Game game;
    platform::Host& host = game.Host();
    platform::Input& input = host.Input();
    PresentMatch match{game};
    core::EntityId self;
};

} // namespace

TEST(Play, KeysAndMouseControlTheLocalPlayer) {
    Seat seat;
    seat.Play(0.1);
    const core::Vector3 start = seat.Position();
    const core::Vector3 ahead = seat.match.Camera().Forward();

    seat.input.SetKey(Key::W, true);
    seat.Play(0.5);
    EXPECT_GT((seat.Position() - start).dot(ahead), 2);
    seat.Hold(Key::Shift, 0.2);
    EXPECT_EQ(seat.State(), ECharacterState::Sprint);
    seat.input.SetKey(Key::W, false);
    seat.Play(0.7);
    EXPECT_EQ(seat.State(), ECharacterState::OnGround);

    seat.match.Container().Get<inventory::IActiveAbilitiesController>().SelectAbility(
        seat.self, {inventory::AbilityId("Hunt"), 1});
    seat.Of<players::Character>(seat.self).AbilityCharge = 100;
    seat.Hold(Key::Q, 0.1);
    EXPECT_EQ(seat.Of<inventory::ActiveAbility>(seat.self).State, inventory::EAbilityState::Active);

    seat.input.MoveMouse({}, {500, -100});
    const core::Vector2 look = seat.Of<players::Body>(seat.self).Look;
    seat.Play(0.05);
    EXPECT_NEAR(std::remainder(seat.Of<players::Body>(seat.self).Look.x - look.x, 360), 45, 0.01f);
    EXPECT_NEAR(seat.Of<players::Body>(seat.self).Look.y - look.y, 9, 0.01f);

    const auto slot = [&] { return seat.Of<weapons::Weapon>(seat.self).WeaponSlotIndex; };
    EXPECT_EQ(slot(), 1);
    seat.Hold(Key::Digit2, 1);
    EXPECT_EQ(slot(), 0);
    seat.input.TurnWheel(1);
    seat.Play(1);
    EXPECT_EQ(slot(), 1);

    const float ground = seat.Position().y();
    seat.Hold(Key::Space, 0.25);
    EXPECT_GT(seat.Position().y(), ground + 0.5f);
    seat.Play(0.8);
    seat.Hold(Key::F, 1);
    EXPECT_EQ(seat.State(), ECharacterState::JetpackFlying);
    EXPECT_GT(seat.Position().y(), ground + 3);
}

TEST(Play, ViewMovesEvenlyAtAnyFrameRate) {
    for (const double framesPerSecond : {30, 59, 60, 75, 144, 240}) {
        core::SeedProcess(1);
        Seat seat(framesPerSecond);
        seat.Place(seat.self, {22, 0, -35}); // away from other players
        seat.input.SetKey(Key::W, true);
        seat.Play(1);
        const platform::SceneObject& eyes = seat.match.Camera();
        const platform::SceneObject& figure = *seat.Of<battle::BodyView>(seat.self).BodyObject;
        const auto expectEven = [&, last = core::Vector3(), lastWay = 0.0f](const core::Vector3& position) mutable {
            const float way = last.fuzzyZero() ? 0 : position.distance(last);
            if (lastWay > 0) {
                EXPECT_NEAR(way / lastWay, 1, 0.02f) << framesPerSecond;
            }
            last = position;
            lastWay = way;
        };
        seat.Play(0.5, [&, ofEyes = expectEven, ofFigure = expectEven]() mutable {
            ofEyes(eyes.Position());
            ofFigure(figure.Position());
        });
        EXPECT_GT(seat.Position().z(), -35 + 8);
    }
}

TEST(Play, ViewAndShotsFollowTheMouseInTheSameFrame) {
    for (const double framesPerSecond : {30, 144}) {
        core::SeedProcess(1);
        Seat seat(framesPerSecond);
        seat.match.Container().Get<bots::IAiController>().SetLocalIsEnabled(false);
        const core::EntityId enemy = seat.match.Players().back();
        const core::Vector3 stand(-22, 0, -31.7f); // behind a base
        seat.Place(seat.self, stand);
        seat.Place(enemy, stand + core::Vector3(10, 0, 0));
        seat.Play(3); // until spawn protection has ended
        int hits = 0;
        core::Lifetime lifetime;
        seat.match.Container().Get<weapons::IBulletHitPublisher>().OnBulletHit.Subscribe(
            lifetime, [&](const weapons::BulletHitData& hit) { hits += hit.TargetId == enemy; });

        seat.input.MoveMouse({}, {1000, 20}); // 90 degrees to the right, and a little down
        seat.input.SetKey(Key::MouseLeft, true);
        seat.Play(seat.frameSeconds);
        EXPECT_GT(seat.match.Camera().Forward().x(), 0.999f) << framesPerSecond;
        EXPECT_NEAR(seat.match.Camera().Forward().y(), -0.031f, 0.002f) << framesPerSecond;
        seat.input.SetKey(Key::MouseLeft, false);
        seat.Play(0.3);
        EXPECT_GT(hits, 0) << framesPerSecond;
    }
}

TEST(Play, CameraShowsTheDeadPlayerAndThenTheKillerUntilTheRespawn) {
    Seat seat;
    seat.Play(2.5); // until spawn protection has ended
    const core::EntityId killer = seat.match.Players().back();
    auto& cameras = seat.match.Container().Get<battle::ICameraSwitchController>();
    const auto distanceTo = [&](core::EntityId player) {
        return seat.match.Camera().Position().distance(seat.Of<physics::PhysTransform>(player).Position());
    };
    seat.Place(seat.self, {22, 0, -35});
    seat.Place(killer, {-22, 0, 35});
    seat.Play(0.05); // until their bodies are shown there
    seat.Die(killer);
    seat.Play(0.9);
    EXPECT_EQ(cameras.Current()->Id(), battle::CameraIds::Tps);
    EXPECT_LT(distanceTo(seat.self), 5);
    EXPECT_LT(seat.match.Camera().Forward().y(), -0.4f) << "the camera looks down at the body";
    seat.Play(0.2);
    EXPECT_LT(distanceTo(killer), 6);
    const auto& head = *seat.Of<battle::BodyView>(killer).BodyObject->FindInChildren("Head");
    seat.Place(killer, BeforeWall, 270);
    seat.Play(0.6);
    EXPECT_EQ(head.FindAllInChildren<platform::MeshView>().front()->opacity, 1)
        << "the killer is fully visible, even with their back to a wall";
    seat.Play(8);
    ASSERT_TRUE(IsAlive(seat.Of<players::Character>(seat.self)));
    EXPECT_EQ(cameras.Current()->Id(), battle::CameraIds::Fps);
    EXPECT_LT(distanceTo(seat.self), 2);
    EXPECT_NEAR(seat.match.Camera().Forward().y(), 0, 0.01f);

    seat.Hold(Key::V, 0.5);
    EXPECT_EQ(cameras.Current()->Id(), battle::CameraIds::Tps);
    EXPECT_LT(distanceTo(seat.self), 5) << "the camera is behind the player again, not behind the killer";
}

TEST(Play, PlayersSeeThemselvesAfterAMatchEvenIfTheyRunOnIntoAWall) {
    Seat seat;
    seat.match.Container().Get<bots::IAiController>().SetLocalIsEnabled(false);
    seat.Place(seat.self, BeforeWall - core::Vector3(6, 0, 0), 90);
    seat.Play(0.5);
    seat.match.Container().Get<match::IGameplayFsm>().Switch(match::EGameplayState::GameOver);
    const auto& head = *seat.Of<battle::BodyView>(seat.self).BodyObject->FindInChildren("Head");
    seat.Hold(Key::W, 2.3);
    EXPECT_EQ(head.FindAllInChildren<platform::MeshView>().front()->opacity, 1);
}

TEST(Play, KillersNextToAWallAreSeenFromBehindEvenWhileTheyTurn) {
    constexpr float DegreesPerFrame = 6;
    Seat seat;
    seat.match.Container().Get<bots::IAiController>().SetLocalIsEnabled(false);
    seat.Play(2.5); // until spawn protection has ended
    const core::EntityId killer = seat.match.Players().back();
    seat.Place(killer, BeforeWall);
    seat.Play(0.05);
    seat.Die(killer);
    seat.Play(1.2); // until the killer is shown
    core::Vector3 previous = seat.match.Camera().Forward();
    EXPECT_NEAR(previous.x(), 0, 0.01f) << "the camera looks north, like the killer";
    EXPECT_GT(previous.z(), 0.9f);
    for (float turned = 0; turned < 180; turned += DegreesPerFrame) {
        seat.Place(killer, BeforeWall, -turned);
        seat.Play(seat.frameSeconds / 2); // one frame
        const core::Vector3 ahead = seat.match.Camera().Forward();
        EXPECT_LT(std::exchange(previous, ahead).angle(ahead) * core::DegreesPerRadian, 2 * DegreesPerFrame) << turned;
    }
}

TEST(Play, DeadPlayersSeeTheirBodyEvenIfTheyDieWithTheirBackToAWall) {
    Seat seat;
    seat.Play(2.5); // until spawn protection has ended
    seat.Place(seat.self, BeforeWall, 270);
    seat.Play(0.1);
    const platform::SceneObject& head = *seat.Of<battle::BodyView>(seat.self).BodyObject->FindInChildren("Head");
    seat.Die(seat.match.Players().back());
    seat.Play(0.3); // until the camera has left the eyes
    seat.Play(0.5, [&] { EXPECT_EQ(head.FindAllInChildren<platform::MeshView>().front()->opacity, 1); });
}

TEST(Play, DeadPlayersSeeTheirBodyEvenIfAShotThrowsItTowardsTheCamera) {
    Seat seat;
    seat.Play(2.5); // until spawn protection has ended
    const core::Vector3 stand(22, 0, -27);
    seat.Place(seat.self, stand);
    seat.Play(0.1);
    seat.Die(seat.match.Players().back());
    seat.Play(0.05);
    platform::Ragdoll& body = *seat.Of<battle::BodyView>(seat.self).Ragdoll;
    body.Push(stand + core::Vector3(0, 1, 0), {0, 0, -600});
    seat.Play(0.8);
    EXPECT_LT(body.Position().z(), stand.z() - 1.5f);
    const platform::SceneObject& camera = seat.match.Camera();
    const core::Vector3 offset = quatRotate(camera.Rotation().inverse(), body.Position() - camera.Position());
    EXPECT_LT(std::abs(offset.y()), 0.5f * offset.z()) << "the body must be in the picture";
}

TEST(Play, ShoulderCameraIsNeverBehindAWall) {
    Seat seat;
    seat.match.Container().Get<bots::IAiController>().SetLocalIsEnabled(false); // otherwise a bot might kill the player
    seat.Play(1);
    seat.Hold(Key::V, 0.5);
    auto& physics = seat.match.Container().Get<physics::IPhysAPI>();
    for (const core::Vector3& corner : {core::Vector3(24, 0, -37), core::Vector3(14, 0, -20), core::Vector3(0, 0, 0)}) {
        seat.Place(seat.self, corner);
        seat.Play(0.1);
        for (int turn = 0; turn < 40; ++turn) {
            seat.input.MoveMouse({}, {100, turn % 8 < 4 ? 60.0f : -60.0f});
            seat.Play(0.05, [&] {
                const core::Vector3 head = seat.Position() + core::Vector3(0, 1.45f, 0);
                const core::Vector3& eye = seat.match.Camera().Position();
                EXPECT_FALSE(physics.Linecast(head, eye, physics::LayerMasks::Map())) << turn;
            });
        }
    }
}

TEST(Play, ShoulderCameraStaysBehindPlayersWhoRunAlongAWall) {
    Seat seat;
    seat.match.Container().Get<bots::IAiController>().SetLocalIsEnabled(false);
    seat.Hold(Key::V, 0.5);
    const battle::BodyView& body = seat.Of<battle::BodyView>(seat.self);
    const platform::SceneObject& eyes = *body.AttachPointsView->GetTransform(battle::EAttachPointKeys::DefaultCamera);
    seat.input.SetKey(Key::W, true);
    seat.input.SetKey(Key::D, true);                      // towards the wall
    for (const float yaw : {-10.0f, -2.0f, 0.0f, 2.0f}) { // at a negative angle, the wall gets closer behind the player
        seat.Place(seat.self, {23.45f, 0, -35}, yaw);
        seat.Play(0.3);
        core::Vector3 last(0, 0, 0);
        seat.Play(0.7, [&] {
            const core::Vector3 offset = seat.match.Camera().Position() - eyes.Position();
            EXPECT_GT(offset.length(), 1.5f) << yaw << ": otherwise, the body would be hidden";
            EXPECT_GT(offset.y(), 0.5f) << yaw << ": otherwise, the head could hide the crosshair";
            EXPECT_TRUE(last.fuzzyZero() || offset.distance(last) < 0.2f) << yaw << ": the camera must not jump";
            last = offset;
        });
    }
}

TEST(Play, ShoulderCameraDoesNotJumpWhilePlayersLeaveDoorsAndCornersBehind) {
    constexpr int Frames = 45;
    constexpr float MaxStep = 0.3f; // metres per frame
    struct Run {
        core::Vector3 start; // of the eyes
        core::Vector3 end;
        float yaw;
    };
    Game game({.mode = game::EGameMode::Deathmatch, .map = "Depot"});
    game.StartMatch();
    for (const Run& run : {Run{{4.6f, 1.45f, -9}, {5, 2.95f, -5.2f}, 10}, // up the ramp, with a door behind it
                           Run{{-6.9f, 1.45f, 4}, {-7.1f, 1.45f, 0}, 167}}) {
        battle::CameraArm arm({0.8f, 0.65f, -3.4f}, game.Match().Get<physics::IPhysAPI>());
        const core::Quaternion ahead = core::QuaternionUtility::RotationYawPitchRollDeg({0, run.yaw, 0});
        core::Vector3 last;
        for (int frame = 0; frame < Frames; ++frame) {
            const core::Vector3 eyes = run.start.lerp(run.end, static_cast<float>(frame) / Frames);
            platform::RigView view{eyes, ahead};
            arm.Apply(view, 1 / 60.0f);
            const core::Vector3 offset = view.position - eyes;
            EXPECT_TRUE(frame == 0 || offset.distance(last) < MaxStep) << run.yaw << ", in frame " << frame;
            last = offset;
        }
    }
}

TEST(Play, ShoulderCameraDoesNotSwingBehindTheHeadWhilePlayersTurnNextToObstacles) {
    constexpr int Frames = 45;
    constexpr float ToTheRight = 0.8f; // metres
    struct Turn {
        core::Vector3 eyes;
        float startYaw;
        float degrees;
    };
    Game game({.mode = game::EGameMode::Deathmatch, .map = "Depot"});
    game.StartMatch();
    for (const Turn& turn : {Turn{{-0.6f, 1.45f, 7.8f}, 0, 90}, Turn{{10.2f, 1.45f, 13.6f}, 250, -120}}) {
        battle::CameraArm arm({ToTheRight, 0.65f, -3.4f}, game.Match().Get<physics::IPhysAPI>());
        for (int frame = 0; frame < Frames; ++frame) {
            const float yaw = turn.startYaw + turn.degrees * static_cast<float>(frame) / Frames;
            platform::RigView view{turn.eyes, core::QuaternionUtility::RotationYawPitchRollDeg({0, yaw, 0})};
            arm.Apply(view, 1 / 60.0f);
            const core::Vector3 offset = quatRotate(view.rotation.inverse(), view.position - turn.eyes);
            EXPECT_NEAR(offset.x(), ToTheRight, 0.01f) << turn.startYaw << ", in frame " << frame;
        }
    }
}

TEST(Play, ShoulderCameraHardlyMovesWhileAHandTremblesNextToACorner) {
    constexpr float MaxWay = 5; // metres in two seconds
    struct Stand {
        core::Vector3 eyes;
        float yaw;
    };
    Game game({.mode = game::EGameMode::Deathmatch, .map = "Depot"});
    game.StartMatch();
    for (const Stand& stand : {Stand{{-4.6f, 1.48f, -8.9f}, 94}, Stand{{1.7f, 1.48f, 14.3f}, 250}}) {
        battle::CameraArm arm({0.8f, 0.65f, -3.4f}, game.Match().Get<physics::IPhysAPI>());
        core::Vector3 last;
        float way = 0;
        for (int frame = 0; frame < 120; ++frame) {
            const float yaw = stand.yaw + 0.5f * std::sin(static_cast<float>(frame) * 0.3f);
            platform::RigView view{stand.eyes, core::QuaternionUtility::RotationYawPitchRollDeg({0, yaw, 0})};
            arm.Apply(view, 1 / 60.0f);
            way += frame > 0 ? view.position.distance(last) : 0;
            last = view.position;
        }
        EXPECT_LT(way, MaxWay) << stand.yaw;
    }
}

TEST(Play, ThirdPersonPlayersHearEachOfTheirStepsEquallyLoud) {
    Seat seat;
    seat.match.Container().Get<bots::IAiController>().SetLocalIsEnabled(false);
    seat.Play(1);
    seat.Hold(Key::V, 0.5);
    std::vector<float> volumes;
    core::Lifetime lifetime;
    seat.match.Container().Get<shell::ISoundController>().OnDebugSoundPlay.Subscribe(
        lifetime, [&](const shell::DebugSoundData& sound) {
            if (sound.ClipName.starts_with("Step")) {
                volumes.push_back(sound.InfoVolume);
            }
        });
    seat.input.SetKey(Key::W, true);
    for (int run = 0; run < 20; ++run) {
        seat.Place(seat.self, {22, 0, -36});
        seat.Play(1.5);
    }
    ASSERT_GT(volumes.size(), 50u);
    EXPECT_EQ(std::ranges::count(volumes, volumes.front()), std::ssize(volumes));
}

TEST(Play, BodyIsVisibleInTheFirstFrameAfterThirdPersonPlayersLowerTheirSights) {
    Seat seat;
    seat.match.Container().Get<bots::IAiController>().SetLocalIsEnabled(false);
    seat.Place(seat.self, {22, 0, -30});
    seat.Play(1);
    seat.Hold(Key::V, 0.3);
    seat.Hold(Key::MouseRight, 0.5);
    const auto& cameras = seat.match.Container().Get<battle::ICameraSwitchController>();
    const platform::SceneObject& head = *seat.Of<battle::BodyView>(seat.self).BodyObject->FindInChildren("Head");
    int frames = 0;
    seat.Play(0.2, [&] {
        if (cameras.Current()->Id() == battle::CameraIds::Tps) {
            EXPECT_EQ(head.FindAllInChildren<platform::MeshView>().front()->opacity, 1) << "frame " << frames;
            ++frames;
        }
    });
    EXPECT_GT(frames, 0);
}

TEST(Play, CameraBehindAnotherPlayerIsNeverBehindAWall) {
    constexpr int Watched = 7;
    Seat seat(60, false, {.view = debugging::EView::Shoulder, .player = Watched});
    seat.Play(1);
    auto& physics = seat.match.Container().Get<physics::IPhysAPI>();
    const core::EntityId watched = seat.match.Players().at(Watched - 1);
    seat.Play(20, [&] {
        const core::Vector3 head = seat.Of<physics::PhysTransform>(watched).Position() + core::Vector3(0, 1.45f, 0);
        const core::Vector3& eye = seat.match.Camera().Position();
        ASSERT_LT(eye.distance(head), 5);
        ASSERT_FALSE(physics.Linecast(head, eye, physics::LayerMasks::Map()));
        const auto& face = *seat.Of<battle::BodyView>(watched).BodyObject->FindInChildren("Head");
        const float opacity = face.FindAllInChildren<platform::MeshView>().front()->opacity;
        ASSERT_TRUE(eye.distance(face.Position()) > 1.2f || opacity < 0.5f) << "a head must not fill the view";
        ASSERT_TRUE(eye.distance(head) < 2.6f || opacity == 1);
    });
}

TEST(Play, DeadPlayersAreShownInThirdPersonEvenAfterSwimmingOrGliding) {
    for (const ECharacterState state : {ECharacterState::Water, ECharacterState::Gliding}) {
        core::SeedProcess(1);
        Seat seat;
        seat.Play(2.5);
        seat.Die(seat.match.Players().back());
        seat.Play(0.1);
        seat.Of<players::CharacterContext>(seat.self).CurrentState = state;
        seat.Play(0.5);
        EXPECT_EQ(seat.match.Container().Get<battle::ICameraSwitchController>().Current()->Id(),
                  battle::CameraIds::Tps);
    }
}

TEST(Play, FirstPersonViewOfAnotherPlayerHidesTheirHead) {
    Seat seat(60, false, {.view = debugging::EView::Eyes, .player = 7});
    seat.Play(3); // until the weapon is drawn
    const auto& body = *seat.Of<battle::BodyView>(seat.match.Players().at(6)).BodyObject;
    EXPECT_EQ(body.FindInChildren("Head")->FindAllInChildren<platform::MeshView>().front()->opacity, 0);
}

TEST(Play, FreeCameraStopsThePlayerButNotTheOthers) {
    Seat seat(60, false, {.view = debugging::EView::Free});
    const core::EntityId bot = seat.match.Players().back();
    seat.Play(4);
    const core::Vector3 own = seat.Position();
    const core::Vector3 former = seat.Of<physics::PhysTransform>(bot).Position();
    seat.Hold(Key::W, 2);
    EXPECT_LT(seat.Position().distance(own), 0.1f);
    EXPECT_GT(seat.Of<physics::PhysTransform>(bot).Position().distance(former), 1);
}

TEST(Play, CameraStaysWhereItIsWhenTheFollowedPlayerLeaves) {
    Seat seat;
    seat.Play(2.5);
    const core::EntityId killer = seat.match.Players().back();
    seat.Place(seat.self, {22, 0, -35});
    seat.Place(killer, {-22, 0, 35});
    seat.Die(killer);
    seat.Play(1.2);
    const core::Vector3 before = seat.match.Camera().Position();
    seat.match.Container().Get<players::IPlayersManager>().Remove(killer);
    seat.Play(0.2);
    EXPECT_LT(seat.match.Camera().Position().distance(before), 1);
}

TEST(Play, CameraReportsEachChangeOfAPlayersVisibilityOnce) {
    Seat seat;
    seat.Play(1);
    const core::EntityId other = seat.match.Players().back();
    auto& container = seat.match.Container();
    const auto& seen = container.Get<battle::ILocalPlayerCameraVisibilityProvider>();
    int changes = 0;
    core::Lifetime subscriptions;
    container.Get<players::IPlayerBusSubscriber>().Subscribe<weapons::PlayerCameraVisibilityChangedSignal>(
        subscriptions, [&](const weapons::PlayerCameraVisibilityChangedSignal& signal) {
            changes += signal.PlayerId == other;
            EXPECT_EQ(signal.OwnerId, seat.self);
        });
    const auto expect = [&](const core::Vector3& position, bool isInCone, bool isVisible) {
        for (int i = 0; i < 12; ++i) {
            seat.Place(other, position);
            seat.Play(seat.frameSeconds);
        }
        EXPECT_EQ(seen.IsInCone(other), isInCone);
        EXPECT_EQ(seen.IsVisible(other), isVisible);
    };
    seat.Place(seat.self, {22, 0, -35});
    expect({22, 0, -30}, true, true);
    changes = 0;
    expect({22, 0, -30}, true, true);
    EXPECT_EQ(changes, 0);
    expect({22, 0, -37}, false, false);
    EXPECT_EQ(changes, 1);
    container.Get<players::IPlayersManager>().Remove(other);
    EXPECT_FALSE(seen.IsUnobstructed(other));
}

TEST(Play, ShotsAndExplosionsShakeTheViewButWalkingDoesNot) {
    Seat seat;
    seat.match.Container().Get<bots::IAiController>().SetLocalIsEnabled(false); // otherwise bots could shake the view
    seat.Place(seat.self, {22, 0, -35});
    seat.Play(1);
    const platform::SceneObject& eyes =
        *seat.Of<battle::BodyView>(seat.self).AttachPointsView->GetTransform(battle::EAttachPointKeys::ShakeCamera);
    const auto strongest = [&](double seconds) {
        float shift = 0;
        seat.Play(seconds, [&] {
            seat.Of<players::Character>(seat.self).Health = 100; // in case an explosion hurts the player
            shift = std::max(shift, seat.match.Camera().Position().distance(eyes.Position()));
        });
        return shift;
    };
    EXPECT_LT(strongest(0.3), 1e-4f);
    seat.input.SetKey(Key::W, true);
    EXPECT_LT(strongest(0.5), 1e-4f) << "walking";
    seat.input.SetKey(Key::Shift, true);
    EXPECT_GT(strongest(1), 0.001f) << "sprinting";
    seat.input.SetKey(Key::Shift, false);
    seat.input.SetKey(Key::W, false);
    seat.Play(1);
    seat.Hold(Key::Space, 0.1);
    EXPECT_GT(strongest(1.5), 0.001f) << "landing";
    seat.Play(1);
    seat.input.SetKey(Key::MouseLeft, true);
    EXPECT_GT(strongest(0.3), 0.0005f) << "shooting";
    seat.input.SetKey(Key::MouseLeft, false);
    seat.Play(1);
    const auto explode = [&](float metres) {
        seat.match.Container().Get<weapons::IExplosionsController>().MakeExplosion(
            seat.self, seat.Position() + core::Vector3(0, 0, metres), {}, {}, inventory::ItemsConst::BombExplosive, {});
        return strongest(1);
    };
    EXPECT_LT(explode(60), 1e-4f);
    EXPECT_GT(explode(8), 0.005f);
}

TEST(Play, AMatchThatStartsInAMinimisedWindowIsPaused) {
    Game game({.mode = game::EGameMode::Deathmatch, .map = "Arena"});
    game.Host().SetHidden(true);
    game.StartMatch();
    for (int frame = 0; frame < 30; ++frame) {
        game.Host().Advance(0.1);
    }
    game.Host().SetHidden(false);
    EXPECT_TRUE(game.Match().Get<menu::BattleSettingsWindowPresenter>().IsOpened());
    EXPECT_LT(game.Match().Get<match::IGameTimeProvider>().GameTime(), 0.5f);
}

TEST(Play, AThumbThatWaitsOnTheLoadingScreenControlsTheStick) {
    using enum platform::PointerChange::Kind;
    Seat seat;
    seat.MoveThumb(Down, 200);
    seat.Play(1.5);
    seat.MoveThumb(Move, 270);
    EXPECT_GT(seat.match.Container().Get<battle::PlayerControls>().Move.AsVector2().y, 0.4f);
}

TEST(Play, AThumbThatAlreadyPushesTheStickMovesThePlayerFromTheStartAndAfterARespawn) {
    using enum platform::PointerChange::Kind;
    Seat seat;
    for (const bool isDead : {false, true}) {
        if (isDead) {
            seat.Play(2); // until spawn protection has ended
            seat.MoveThumb(Up, 420);
            seat.Die(seat.match.Players().back());
            seat.Play(1);
            ASSERT_FALSE(IsAlive(seat.Of<players::Character>(seat.self)));
        }
        seat.MoveThumb(Down, 200);
        seat.MoveThumb(Move, 420); // above the stick
        while (!IsAlive(seat.Of<players::Character>(seat.self))) {
            seat.Play(0.1);
        }
        seat.Play(1.5);
        EXPECT_GT(seat.match.Container().Get<battle::PlayerControls>().Move.AsVector2().y, 0.99f) << isDead;
    }
}

TEST(Play, AThumbStillControlsTheStickAfterAPause) {
    using enum platform::PointerChange::Kind;
    Seat seat;
    const auto touch = [&](platform::PointerChange::Kind kind, core::Vector2 position, int finger = 0) {
        seat.input.SetPointer(kind, {finger, {position.x, seat.host.Interface().Screen().y - position.y}});
        seat.Play(0.3);
    };
    const auto& controls = seat.match.Container().Get<battle::PlayerControls>();
    auto& windows = seat.match.Container().Get<shell::WindowsController>();
    const auto& resume = seat.match.Container().Get<menu::BattleSettingsWindowPresenter>().view.resume.Area();
    seat.Play(1); // until the screen accepts touches
    touch(Down, {200, 600});
    touch(Up, {200, 600}); // shows the touch controls
    touch(Down, {300, 200});
    touch(Move, {300, 270});
    const core::Vector2 move = controls.Move.AsVector2();
    ASSERT_GT(move.y, 0.4f);
    for (const bool isLifted : {false, true}) {
        windows.Window<shell::IMatchMenu>().Open();
        seat.Play(0.5);
        if (isLifted) {
            touch(Up, {300, 270});
        }
        const core::Vector2 button = resume.ToScreen(resume.LocalBox().Middle());
        touch(Down, button, 1);
        touch(Up, button, 1);
        touch(Move, {300, 270});
        EXPECT_EQ(controls.Move.AsVector2(), isLifted ? core::Vector2() : move) << isLifted;
    }
}

TEST(Play, AimingZoomsIn) {
    Seat seat;
    seat.Play(1);
    const auto& lens = seat.match.Camera().Get<platform::Camera>();
    const float usual = lens.fieldOfView;
    seat.input.SetKey(Key::MouseRight, true);
    seat.Play(0.05);
    EXPECT_LT(lens.fieldOfView, usual) << "while zooming in";
    EXPECT_GT(lens.fieldOfView, 0.8f * usual);
    seat.Play(0.3);
    EXPECT_LT(lens.fieldOfView, 0.8f * usual);
    seat.input.SetKey(Key::MouseRight, false);
    seat.Play(0.3);
    EXPECT_EQ(lens.fieldOfView, usual);
}

TEST(Play, TheSniperRifleDoesNotBlockTheViewWhenItsScopeIsLowered) {
    Seat seat;
    seat.match.Container().Get<match::IDebugCommandHandler>().Do(
        match::ChangeWeaponCommand{seat.self, inventory::ItemsConst::Liberator});
    seat.Play(2);
    seat.Hold(Key::MouseRight, 1);
    const platform::SceneObject& rifle = *seat.Of<battle::BodyView>(seat.self).FpsWeapon;
    float distance = 1; // metres from the middle of the view to the side
    seat.Play(0.3, [&] { distance = std::min(distance, seat.match.Camera().ToLocal(rifle.Position()).x()); });
    EXPECT_GT(distance, 0.1f);
}

TEST(Play, RaisedSightsAndScopesMakeOneSound) {
    Seat seat;
    int sounds = 0;
    core::Lifetime subscriptions;
    seat.match.Container().Get<shell::ISoundController>().OnDebugSoundPlay.Subscribe(
        subscriptions, [&](const shell::DebugSoundData& sound) { sounds += sound.ClipName == "RaiseWeapon"; });
    const auto expectOneSound = [&](const char* sight) {
        sounds = 0;
        seat.Hold(Key::MouseRight, 0.5);
        seat.Play(0.5);
        EXPECT_EQ(sounds, 1) << sight;
    };
    auto& commands = seat.match.Container().Get<match::IDebugCommandHandler>();
    seat.Play(1);
    expectOneSound("rifle");
    commands.Do(match::ChangeWeaponCommand{seat.self, inventory::ItemsConst::Liberator});
    seat.Play(2);
    expectOneSound("scope that fills the screen");
    commands.Do(match::FitAttachmentCommand{seat.self, inventory::AttachmentId("Liberator.Optic.Tactical")});
    seat.Play(2);
    expectOneSound("tactical sight");
}

TEST(Play, PlayersReloadAnEmptyWeaponBeforeTheyRaiseItsSights) {
    Seat seat;
    int raises = 0;
    core::Lifetime subscription;
    seat.match.Container().Get<players::IPlayerBusSubscriber>().Subscribe<weapons::WeaponAimingSignal>(
        subscription, [&](const weapons::WeaponAimingSignal& signal) { raises += signal.IsAiming; });
    seat.Play(1);
    const auto& weapons = seat.match.Container().Get<weapons::IPlayerWeaponHelper>();
    weapons.GetWeapon(seat.self, weapons::EWeaponRequest::Other, false)->MagazineAmount = 0;
    seat.Hold(Key::Digit2, 0.1);
    seat.input.SetKey(Key::MouseRight, true);
    seat.Play(1);
    const auto& hands = seat.Of<weapons::ArmsContext>(seat.self);
    EXPECT_EQ(hands.CurrentState, weapons::EArmsState::Reloading);
    EXPECT_EQ(raises, 0);
    seat.Play(3);
    EXPECT_EQ(hands.CurrentState, weapons::EArmsState::Armed);
    EXPECT_EQ(raises, 1);
}

TEST(Play, ReloadKeyAlsoWorksWhileAWeaponIsBeingDrawn) {
    Seat seat;
    seat.Play(1);
    const auto& weapons = seat.match.Container().Get<weapons::IPlayerWeaponHelper>();
    const auto pistol = weapons.GetWeapon(seat.self, weapons::EWeaponRequest::Other, false);
    pistol->MagazineAmount = 1;
    seat.Hold(Key::Digit2, 0.1);
    seat.Hold(Key::R, 0.1);
    seat.Play(3);
    EXPECT_EQ(pistol->MagazineAmount, pistol->MagazineMax);
}

TEST(Play, ReloadThatWaitsForAWeaponGivesWayToLaterInput) {
    Seat seat;
    seat.Play(1);
    const auto rifle = seat.Of<weapons::Weapon>(seat.self).WeaponInstance;
    const auto pistol = seat.match.Container().Get<weapons::IPlayerWeaponHelper>().GetWeapon(
        seat.self, weapons::EWeaponRequest::Other, false);
    rifle->MagazineAmount = pistol->MagazineAmount = 5;
    seat.Hold(Key::Digit2, 0.1);
    seat.Hold(Key::R, 0.1);
    seat.Hold(Key::Digit1, 0.1);
    seat.Play(3);
    EXPECT_EQ(rifle->MagazineAmount, 5) << "the request was for the pistol";
    seat.Hold(Key::Digit2, 0.1);
    seat.Hold(Key::R, 0.1);
    seat.Play(0.1);
    seat.Hold(Key::MouseLeft, 1);
    EXPECT_LT(pistol->MagazineAmount, 5) << "pulling the trigger is the later request";
    seat.Hold(Key::Digit1, 1);
    seat.Hold(Key::G, 0.1);
    seat.Hold(Key::R, 0.1);
    seat.Play(4);
    EXPECT_EQ(rifle->MagazineAmount, rifle->MagazineMax) << "players can ask for a reload during a throw";
}

TEST(Play, AbilityAndBatteryKeysAlsoWorkWhileAWeaponIsBeingPutAway) {
    for (const double delay : {0.02, 0.1, 0.3, 0.5}) { // since the request for the other weapon
        SCOPED_TRACE(delay);
        Seat seat;
        seat.match.Container().Get<bots::IAiController>().SetLocalIsEnabled(false);
        seat.match.Container().Get<inventory::IActiveAbilitiesController>().SelectAbility(
            seat.self, {inventory::AbilityId("Hunt"), 1});
        auto& character = seat.Of<players::Character>(seat.self);
        auto& item = seat.Of<weapons::Consumable>(seat.self);
        character.AbilityCharge = 100;
        item.ConsumableId = inventory::ItemsConst::Battery;
        item.CurrentUsesCount = item.Quantity = 2;
        seat.Play(1);
        seat.Hold(Key::Digit2, delay);
        seat.Hold(Key::Q, 0.05);
        seat.Play(1);
        EXPECT_EQ(seat.Of<inventory::ActiveAbility>(seat.self).State, inventory::EAbilityState::Active);
        character.CurrentModel.ArmorMaximum = 50;
        seat.Hold(Key::Digit1, delay);
        seat.Hold(Key::G, 0.05);
        seat.Play(0.05);
        seat.Hold(Key::G, 0.05);
        seat.Play(5);
        EXPECT_EQ(item.UsedCount, 1) << "the second press neither cancels the first nor uses another battery";
    }
}

TEST(Play, HudOnlyShowsWeaponsThatThePlayerHoldsOrIsAboutToDraw) {
    Seat seat;
    seat.match.Container().Get<bots::IAiController>().SetLocalIsEnabled(false);
    seat.Play(5); // until the player can be hurt
    const auto& panel = *seat.host.Tree().Find("Canvas")->FindInChildren<battle::BottomPanelView>();
    const auto* rifle = panel.weapon.sprite.icon;
    const std::string rounds = panel.magazine.text.Get();
    seat.Die(seat.match.Players().back());
    seat.Play(12, [&] {
        EXPECT_EQ(panel.weapon.sprite.icon, rifle) << "the rifle is drawn after the respawn";
        EXPECT_EQ(panel.magazine.text.Get(), rounds);
    });
    const auto pistol = seat.match.Container().Get<weapons::IPlayerWeaponHelper>().GetWeapon(
        seat.self, weapons::EWeaponRequest::Other, false);
    seat.input.SetKey(Key::Digit3, true); // drops the rifle
    seat.Play(2, [&] {
        EXPECT_EQ(panel.magazine.text.Get(),
                  panel.weapon.sprite.icon == rifle ? rounds : std::to_string(pistol->MagazineAmount));
    });
    EXPECT_NE(panel.weapon.sprite.icon, rifle);
    seat.input.SetKey(Key::Digit3, false);
    seat.Play(0.1);
    seat.Hold(Key::Digit3, 1); // drops the pistol
    EXPECT_FALSE(panel.hands.Object().IsActive());
    for (auto& loot : seat.match.Container().Get<core::EntitiesContext>().Values<inventory::WeaponLoot>()) {
        loot.CurrentMagazine = loot.CurrentStorage = 0;
    }
    seat.input.SetKey(Key::W, true); // picks a weapon up, and later ammunition
    seat.Play(2, [&] {
        const auto& hands = seat.Of<weapons::Weapon>(seat.self);
        const auto& gun = hands.WeaponInstance ? hands.WeaponInstance : hands.NextWeaponInstance;
        EXPECT_EQ(panel.magazine.text.Get(), std::to_string(gun ? gun->MagazineAmount : 0));
    });
    EXPECT_TRUE(panel.hands.Object().IsActive());
}

TEST(Play, MeleeKeyAlsoWorksDuringAWeaponChange) {
    for (const double delay : {0.02, 0.1, 0.3, 0.5}) { // since the request for the other weapon
        for (const bool shoots : {false, true}) {
            SCOPED_TRACE(core::Format("{0} {1}", delay, shoots));
            Seat seat;
            seat.match.Container().Get<bots::IAiController>().SetLocalIsEnabled(false);
            int attacks = 0;
            core::Lifetime lifetime;
            seat.match.Container().Get<players::IPlayerBusSubscriber>().Subscribe<weapons::WeaponAttackSignal>(
                lifetime, [&](const weapons::WeaponAttackSignal& signal) { attacks += signal.IsMeleeAttack; });
            seat.Play(1);
            seat.Hold(Key::Digit2, delay);
            seat.Hold(Key::C, 0.05);
            if (shoots) {
                seat.Hold(Key::MouseLeft, 0.05);
            }
            seat.Play(1.5);
            EXPECT_EQ(attacks, shoots ? 0 : 1);
            attacks = 0;
            seat.Hold(Key::Digit1, delay);
            seat.Hold(Key::C, 0.05);
            for (int i = 0; i < 6; ++i) {
                seat.input.TurnWheel(1);
                seat.Play(0.3);
            }
            seat.Play(1);
            EXPECT_EQ(attacks, 0) << "the player kept changing weapons for almost two seconds";
        }
    }
}

TEST(Play, AutomaticMeleeAttacksDoNotWaitForAWeaponChange) {
    for (const bool usesBattery : {false, true}) {
        Seat seat;
        seat.match.Container().Get<bots::IAiController>().SetLocalIsEnabled(false);
        seat.match.Container().Get<shell::IGameSettingsProvider>().Data().ControlsSettings.KeysQuickMeleeAttackKind =
            shell::EQuickMeleeAttackKind::Auto;
        int attacks = 0;
        core::Lifetime lifetime;
        seat.match.Container().Get<players::IPlayerBusSubscriber>().Subscribe<weapons::WeaponAttackSignal>(
            lifetime, [&](const weapons::WeaponAttackSignal&) { ++attacks; });
        const core::EntityId enemy = seat.match.Players().back();
        auto& item = seat.Of<weapons::Consumable>(seat.self);
        item.ConsumableId = inventory::ItemsConst::Battery;
        item.CurrentUsesCount = item.Quantity = 2;
        seat.Place(seat.self, {22, 0, -35});
        seat.Play(1);
        seat.Of<players::Character>(seat.self).CurrentModel.ArmorMaximum = 50;
        seat.Hold(Key::Digit2, 0.05);
        if (usesBattery) {
            seat.Hold(Key::G, 0.05);
        }
        seat.Place(enemy, {22, 0, -33.8f}, 180);
        seat.Play(0.15);
        seat.Place(enemy, {-20, 0, 20});
        seat.Play(4);
        EXPECT_EQ(attacks, 0) << "the enemy has gone before the weapon was drawn";
        EXPECT_EQ(item.UsedCount, usesBattery);
    }
}

TEST(Play, MeleeIsOnlySuggestedWhileItsKeyWorks) {
    Seat seat;
    seat.match.Container().Get<bots::IAiController>().SetLocalIsEnabled(false);
    seat.Place(seat.self, {22, 0, -35});
    seat.Place(seat.match.Players().back(), {22, 0, -33.8f}, 180);
    seat.Play(2);
    const auto& hint = seat.host.Tree().Find("Canvas")->FindInChildren<battle::CrosshairPanelView>()->meleeHint;
    const auto isSuggested = [&] { return hint.Object().IsActive() && !hint.Get().empty(); };
    EXPECT_TRUE(isSuggested());
    seat.Of<weapons::Weapon>(seat.self).WeaponInstance->MagazineAmount = 1;
    seat.Hold(Key::R, 0.1);
    EXPECT_FALSE(isSuggested()) << "players can't strike while they reload";
    seat.Play(4);
    EXPECT_TRUE(isSuggested());
    seat.input.SetKey(Key::C, true);
    seat.Play(0.1, [&] { EXPECT_TRUE(isSuggested()) << "the hint must not flash between melee attacks"; });
    seat.input.SetKey(Key::C, false);
    seat.Play(1);
    seat.Hold(Key::G, 0.1);
    seat.Play(0.6);
    EXPECT_FALSE(isSuggested()) << "players can't strike during a throw";
}

TEST(Play, KeysDropAndPickUpWeaponsAndSelectFists) {
    Seat seat;
    seat.Play(1);
    seat.Place(seat.self, {22, 0, -35}); // where no other items are nearby
    const auto inHand = [&] { return seat.Of<weapons::Weapon>(seat.self).WeaponId; };
    const inventory::ItemId weapon = inHand();
    seat.Hold(Key::Digit3, 0.2);
    seat.Play(1);
    EXPECT_EQ(inHand(), weapon) << "a short press doesn't drop the weapon";
    seat.Hold(Key::Digit3, 1);
    EXPECT_NE(inHand(), weapon);
    seat.Hold(Key::Digit4, 1);
    EXPECT_EQ(inHand(), inventory::ItemsConst::Fist);
    LogCapture log;
    seat.Hold(Key::C, 1);
    EXPECT_TRUE(log.Take().empty()) << "a punch must not report a missing camera shake";
    seat.Hold(Key::Digit3, 1);
    EXPECT_EQ(inHand(), inventory::ItemsConst::Fist) << "fists can't be dropped";
    seat.Hold(Key::E, 1);
    EXPECT_EQ(inHand(), weapon);
}

TEST(Play, PickUpKeyTakesANearbyItem) {
    Seat seat;
    seat.Play(1);
    const core::EntityId loot = seat.match.Container().Get<core::IIdGenerator>().GetEntityId();
    seat.match.Container().Get<inventory::IItemLootSpawner>().Spawn(loot, inventory::ItemsConst::Strip, seat.Position(),
                                                                    {}, false);
    const auto& entities = seat.match.Container().Get<core::EntitiesContext>();
    ASSERT_TRUE(entities.Has<inventory::ItemLoot>(loot));
    seat.Play(0.1); // until the game offers the item on a card
    seat.Hold(Key::E, 2);
    EXPECT_FALSE(entities.Has<inventory::ItemLoot>(loot));
    EXPECT_EQ(seat.Of<weapons::Weapon>(seat.self).WeaponId, inventory::ItemsConst::Strip);
}

TEST(Play, PressingTheGrenadeKeyThrowsAGrenade) {
    Seat seat;
    seat.Play(1);
    seat.Hold(Key::G, 0.45);
    int thrown = 0;
    for (const auto& grenade : seat.match.Container().Get<core::EntitiesContext>().Values<weapons::Grenade>()) {
        thrown += grenade.OwnerId == seat.self;
    }
    EXPECT_EQ(thrown, 1);
    const platform::SceneObject& body = *seat.Of<battle::BodyView>(seat.self).BodyObject;
    const core::Vector3 reach = body.FindInChildren("RightHand")->Position() - body.Position();
    EXPECT_GT(reach.dot(body.Forward()), 0.2f) << "the arm is still stretched out after the throw";
}

TEST(Play, ClickingHitsTheEnemyInTheCrosshair) {
    Seat seat;
    seat.Play(2.5); // until spawn protection has ended
    seat.Place(seat.self, {22, 0, -35});
    const core::EntityId enemy = seat.match.Players().back();
    const auto& victim = seat.Of<players::Character>(enemy);
    const auto click = [&] {
        seat.Place(enemy, seat.Position() + seat.match.Camera().Forward() * 2.5f);
        seat.Play(seat.frameSeconds); // a single frame, before the enemy moves away
        seat.Hold(Key::MouseLeft, 0.05);
    };
    const auto hits = [&] {
        return std::ranges::count(victim.DamageApplied, seat.self, &players::DamageEntry::Dealer);
    };
    for (int clicks = 0; clicks < 20 && hits() == 0; ++clicks) {
        click();
    }
    EXPECT_GT(hits(), 0);
}

TEST(Play, AimAssistSlowsTheMouseOnlyIfItIsEnabled) {
    for (const bool helpsToAim : {false, true}) {
        core::SeedProcess(1);
        Seat seat(60, helpsToAim);
        seat.Play(1);
        seat.Place(seat.match.Players().back(), seat.Position() + seat.match.Camera().Forward() * 4);
        seat.Play(2 * seat.frameSeconds);
        const float before = seat.Of<players::Body>(seat.self).Look.x;
        seat.input.MoveMouse({}, {100, 0});
        seat.Play(seat.frameSeconds);
        const float turn = std::remainder(seat.Of<players::Body>(seat.self).Look.x - before, 360.0f);
        EXPECT_NEAR(turn, helpsToAim ? 7.2f : 9, 0.01f);
    }
}

TEST(Play, OnlyAimedShotsKickTheView) {
    Seat seat;
    seat.Play(1);
    const auto kick = [&] {
        float highest = 0; // pitch of the view in degrees, without the shake
        seat.input.SetKey(Key::MouseLeft, true);
        seat.Play(0.3, [&] { highest = std::max(highest, seat.Of<players::Body>(seat.self).Look.y); });
        seat.input.SetKey(Key::MouseLeft, false);
        seat.Play(0.5);
        EXPECT_NEAR(seat.match.Camera().Forward().y(), 0, 0.001f);
        return highest;
    };
    EXPECT_LT(kick(), 0.05f);
    seat.input.SetKey(Key::MouseRight, true);
    seat.Play(0.1);
    EXPECT_GT(kick(), 0.3f);
}

TEST(Play, ConsecutiveMatchesLeaveNoObjectsBehind) {
    Seat seat;
    std::vector<size_t> objects;
    for (int matches = 0; matches < 4; ++matches) {
        objects.push_back(seat.host.Tree().ObjectCount());
        const core::Container* ended = &seat.match.Container();
        seat.Place(seat.match.Self(), BeforeWall, 90);
        seat.match.Container().Get<match::IGameplayFsm>().Switch(match::EGameplayState::GameOver);
        seat.Play(2);
        const auto& head = *seat.Of<battle::BodyView>(seat.match.Self()).BodyObject->FindInChildren("Head");
        EXPECT_LT(head.Forward().dot(seat.match.Camera().Forward()), -0.8f)
            << "the camera shows the player's face, and not a wall";
        seat.Play(3);
        EXPECT_EQ(&seat.match.Container(), ended) << "the result stays until a key is pressed";
        // Go through all windows of the result.
        for (int press = 0; press < 40 && &seat.match.Container() == ended; ++press) {
            seat.input.SetKey(Key::Enter, true);
            seat.Play(0.1);
            seat.input.SetKey(Key::Enter, false);
            seat.Play(0.4);
        }
        seat.Play(1.7);
        EXPECT_EQ(seat.match.Container().Get<match::IGameplayFsm>().CurrentState(), match::EGameplayState::GameProcess);
        EXPECT_EQ(seat.Of<players::Player>(seat.match.Self()).Type, players::EPlayerType::Local);
    }
    // The number of objects may differ by this much, because not all players have drawn their weapons, and weapons
    // differ in their number of parts.
    constexpr double Weapons = 30;
    EXPECT_NEAR(objects[1], objects.back(), Weapons);
}

TEST(Play, ThePlayersOwnShotsAndStepsAreAudible) {
    const DriverLeaks ignored;
    core::SeedProcess(1);
    Seat seat;
    seat.host.AudioMixer().Connect(platform::SoundDevice::Kind::Memory);
    const auto loudest = [&](Key key, double seconds) {
        float peak = 0;
        seat.input.SetKey(key, true);
        seat.Play(seconds, [&] {
            for (const float sample : seat.host.AudioMixer().Device()->Record(platform::SoundDevice::RecordRate / 60)) {
                peak = std::max(peak, std::abs(sample));
            }
        });
        seat.input.SetKey(key, false);
        return peak;
    };
    // The players are still far apart, so nobody else can be heard.
    const float before = loudest(Key::F2, 0.2);
    const float steps = loudest(Key::W, 0.7);
    const float shot = loudest(Key::MouseLeft, 0.4);
    EXPECT_GT(steps, 2 * before + 0.02f);
    EXPECT_GT(shot, 1.5f * steps);
}

} // namespace app
