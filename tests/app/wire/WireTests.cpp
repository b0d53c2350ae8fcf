/*
 * Plays duels and whole matches over links with a set delay, jitter and loss, and compares what
 * players see, hear and do with what the server decides. In a duel, the step callback drives the
 * runner on the server and the frame callback drives the player, while recorders on both sides
 * list the shots, which are then paired by their order. Tests typically set a callback, play,
 * replace it, and play on until messages under way have landed before they compare. Callbacks
 * refer to local variables, so they may run only while those exist.
 */
#include "app/wire/ConnectedGame.h"
#include "battle/cameras/Cameras.h"
#include "battle/hud/panels/BottomPanel.h"
#include "battle/players/BodyView.h"
#include "bots/AiController.h"
#include "core/math/Angles.h"
#include "core/random/Random.h"
#include "match/HitTracker.h"
#include "match/MatchStatus.h"
#include "players/auras/IAuraApplicator.h"
#include "players/auras/PerkAuras.h"
#include "players/signals/PlayerSignalBus.h"
#include "shell/audio/Sounds.h"
#include "weapons/Aiming.h"
#include "weapons/Arms.h"
#include "weapons/Contacts.h"
#include "weapons/bullets/LagCompensation.h"

#include <gtest/gtest.h>

#include <numbers>

// Measures how the network affects an online match, running the whole game in virtual time. `WIRE_SECONDS=60` measures
// the hit rate for longer, and `FRAMES=144` sets another frame rate.

namespace app {

namespace {

using players::EInputCommand;

// The value is used as given, so FRAMES has to be above zero, because the frame time is divided by
// it.
double NumberOf(const char* variable, double usual) {
    const char* wish = std::getenv(variable);
    return wish ? std::atof(wish) : usual;
}

/// A connected player, and an enemy who runs back and forth twenty metres away.
class OnlineDuel : public ConnectedGame {
public:
    static inline const core::Vector3 Stand{-22, 0.1f, -31.7f}; // behind a base, where nothing is in the way
    static inline const core::Vector3 Middle{-2, 0.1f, -31.7f}; // centre of the runner's path, which crosses the view

    // Frames are slightly too long, because a real display is never in step with the server.
    OnlineDuel(const LinkFaults& faults, bool isPredicted)
        : ConnectedGame(faults, isPredicted, 1.003 / NumberOf("FRAMES", 60)) {
        // Has to come before the callback is set, because it picks the runner whom Run moves from
        // the first step on.
        Place();
        onStep = [this] { Run(); };
        Play(2);
    }

    players::IPlayerInputHandler& Inputs() { return Client().Get<players::IPlayerInputHandler>(); }

    /// Returns the number of frames until the condition is met. Before each frame, `wish` controls the player.
    template <class Wish, class F>
    int FramesUntil(Wish wish, F condition) {
        // Starts at -1 so that the first frame is number 0, in which `wish` can give its input. If
        // the effect shows right after that frame, the result is 1. If it doesn't show within 2 s,
        // the result is about 120 at the usual frame rate, far above the limits that callers set.
        int frames = -1;
        onFrame = [&] {
            ++frames;
            if (!condition()) {
                wish(frames);
            }
        };
        // Without the check of `frames`, a condition that already holds could end the wait before
        // a frame has run.
        Until([&] { return frames >= 0 && condition(); }, 2);
        // The callback refers to this method's variables, so it has to go before they do.
        onFrame = [] {};
        return frames + 1;
    }
    core::EntityId runner;

private:
    void Place() {
        Server().Get<bots::IAiController>().SetLocalIsEnabled(false);
        auto& spawner = Server().Get<players::IPlayersSpawner>();
        core::Vector3 corner(-20, 0.1f, 31);
        for (const core::EntityId other : Server().Players()) {
            // The corner moves before it is used, so the players stand at x = -16, -12, -8 and so
            // on, about 60 m from the duel. The two duellists are parked here too and fetched
            // afterwards.
            spawner.PlacePlayerToPosition(other, corner += core::Vector3(4, 0, 0), core::Quaternion::getIdentity());
            if (There<players::Character>(other).Team != There<players::Character>(self).Team) {
                // With several enemies, the last in the server's list becomes the runner. There
                // has to be at least one.
                runner = other;
            }
        }
        spawner.PlacePlayerToPosition(self, Stand, core::Quaternion::getIdentity());
        spawner.PlacePlayerToPosition(runner, Middle, core::Quaternion::getIdentity());
    }

    /// Makes the runner run back and forth and survive every hit. Also refills the player's magazine.
    void Run() {
        constexpr float Reach = 2.8f;
        const float offset = There<physics::PhysTransform>(runner).Position().z() - Middle.z();
        // Between the two ends the direction is kept. At 3 m the runner turns to 180 degrees, runs
        // back through the middle, and turns to 0 only beyond -2.8 m.
        _direction = offset > Reach ? 180 : offset < -Reach ? 0 : _direction;
        There<players::Body>(runner).Look = {_direction, 0};
        const auto step = static_cast<float>(StepSeconds);
        Server().Get<players::IPlayerInputHandler>().ProcessMoveLookInput(runner, {0, 1}, {}, step, step);
        Server().Get<players::ICharacterController>().SetHealth(runner, 1000);
        // Filled on both sides, so that neither copy of the weapon runs dry while the other still
        // has rounds.
        for (core::Container* match : {&Server().Container(), &Client()}) {
            if (const auto gun = match->Get<core::EntitiesContext>().Get<weapons::Weapon>(self)->WeaponInstance) {
                gun->MagazineAmount = gun->MagazineMax;
            }
        }
    }

    float _direction = 0; // degrees
};

/// One player's shots in a match, with the target's position and whether they hit.
class Shots {
public:
    struct Shot {
        core::Vector3 target;
        core::Vector3 velocity;
        bool hasHit = false;
    };

    // Works for the server's copy of the match as well as for a client's, and lists only the shots
    // of this shooter.
    Shots(core::Container& match, core::EntityId shooter, core::EntityId target) {
        match.Get<players::IPlayerBusSubscriber>().Subscribe<weapons::WeaponAttackSignal>(
            _lifetime, [this, &match, shooter, target](const weapons::WeaponAttackSignal& signal) {
                if (signal.PlayerId != shooter) {
                    return;
                }
                // A match without lag compensation gives null, and the target is read where it
                // stands. Otherwise the target is read as it is placed for judging this shooter's
                // shots, and the present has to be restored before other code looks at positions.
                auto* lagCompensation = match.Find<weapons::ILagCompensation>();
                if (lagCompensation) {
                    lagCompensation->RewindFor(shooter);
                }
                const auto& entities = match.Get<core::EntitiesContext>();
                all.push_back({entities.Get<players::Body>(target)->BodyHitCollider->Position(),
                               entities.Get<players::PlayerRigidbody>(target)->Velocity});
                if (lagCompensation) {
                    lagCompensation->RestoreCurrent();
                }
            });
        match.Get<weapons::IBulletHitPublisher>().OnBulletHit.Subscribe(
            _lifetime, [this, shooter](const weapons::BulletHitData& hit) {
                if (hit.DealerId == shooter && !all.empty()) {
                    // A hit is credited to the latest shot, which is right as long as bullets land
                    // before the next shot. Over 20 m they take about 22 ms, while a Marksman
                    // leaves more than 380 ms between shots.
                    all.back().hasHit = true;
                }
            });
    }

    std::vector<Shot> all;

private:
    // Declared after the list, and therefore destroyed before it.
    core::Lifetime _lifetime;
};

/// Shoots at the runner as shown on the screen, aiming ahead of the movement and with a small random error.
class Marksman {
public:
    explicit Marksman(OnlineDuel& duel) : _duel(duel) {}

    void Frame() {
        constexpr double SecondsBetweenShots = 0.4;
        const core::EntityId self = _duel.self;
        const auto& weapon = _duel.Here<weapons::Weapon>(self);
        // Runs in every frame, even when no shot is due, because the velocity is estimated from
        // one frame to the next.
        Track();
        // At 60 frames a second, 0.4 s divided by 16.72 ms is 23.9, which is cut to 23. So
        // something happens in every 23rd frame, or about every 0.38 s.
        if (++_frame % static_cast<int>(SecondsBetweenShots / _duel.frameSeconds) != 0) {
            return;
        }
        // The first turns go into aiming. Shots begin only once the weapon reports that it is
        // aimed, and the request is repeated until then.
        if (weapon.WasAiming) {
            constexpr double SideMetres = 0.15;
            _duel.Inputs().SetInputCommand(self, EInputCommand::Attack);
            // A draw of 0.75 gives (1.5 - 1) * 0.15 = 0.075 m. Track has already run, so this
            // offset applies from the next frame on, to the following shot.
            _sideOffset = static_cast<float>((2 * _random.NextDouble() - 1) * SideMetres);
        } else {
            _duel.Inputs().SetInputCommand(self, EInputCommand::Aim, 1);
        }
    }

private:
    void Track() {
        constexpr float BulletSeconds = 20 / 924.0f;
        constexpr float Degrees = 180 / std::numbers::pi_v<float>;
        const auto frame = static_cast<float>(_duel.frameSeconds);
        const auto& body = _duel.Here<players::Body>(_duel.self);
        const core::Vector3 seen = _duel.Here<battle::BodyView>(_duel.runner).BodyObject->Position();
        // The exchange stores the new position and returns the old one. The estimate moves towards
        // the latest speed by 1 - exp(-50 * frame), about 57 % per frame at 60 frames a second,
        // which smooths out jerks in the picture.
        _velocity += ((seen - std::exchange(_seen, seen)) / frame - _velocity) * (1 - std::exp(-frame * 50));
        // Aims at where the runner will be after the bullet's flight and one more frame. At 6 m/s
        // this is 6 * (0.0216 + 0.0167) = 0.23 m ahead. The random error lies along z, the
        // direction of the run.
        const core::Vector3 target = seen + _velocity * (BulletSeconds + frame) + core::Vector3(0, 1.1f, _sideOffset);
        const core::Vector3 offset =
            target - _duel.Client().Get<weapons::IPlayerAimingController>().GetCameraLookRay(_duel.self, body).Origin;
        // Only the difference from the current view is sent as input. Yaw is measured from the z
        // axis, so a target straight along x is at 90 degrees, and pitch is the height over the
        // horizontal distance.
        const core::Vector2 turn{core::DeltaAngle(body.Look.x, std::atan2(offset.x(), offset.z()) * Degrees),
                                 std::atan2(offset.y(), std::hypot(offset.x(), offset.z())) * Degrees - body.Look.y};
        if (!players::IsEmpty(turn)) {
            _duel.Inputs().SetLookInput(_duel.self, turn, frame);
        }
    }

    OnlineDuel& _duel;
    core::Random _random{1};
    core::Vector3 _seen;
    core::Vector3 _velocity;
    float _sideOffset = 0;
    int _frame = 0;
};

} // namespace

TEST(Wire, NearlyAllShotsThatHitOnTheScreenHitOnTheServer) {
    const struct {
        const char* name;
        LinkFaults faults;
        double wanted; // share of the hits on the screen that must also count on the server
    } lines[] = {{"50 ms", {.delaySeconds = 0.025, .jitterSeconds = 0.002}, 0.95},
                 {"100 ms, 2 % lost", {.loss = 0.02, .delaySeconds = 0.05, .jitterSeconds = 0.005}, 0.9}};
    for (const auto& line : lines) {
        OnlineDuel duel(line.faults, true);
        const Shots here(duel.Client(), duel.self, duel.runner);
        const Shots there(duel.Server().Container(), duel.self, duel.runner);
        Marksman marksman(duel);
        duel.onFrame = [&] { marksman.Frame(); };
        duel.Play(NumberOf("WIRE_SECONDS", 12));
        duel.onFrame = [] {};
        duel.Play(0.7); // until the last bullets have landed
        int seen = 0;
        int counted = 0;
        std::vector<float> newer;
        // Index i means the same shot on both sides only if neither side has an extra one, which
        // is checked after the loop. Until then, the shorter list sets the limit.
        for (size_t i = 0; i < std::min(here.all.size(), there.all.size()); ++i) {
            const Shots::Shot& shot = here.all[i];
            seen += shot.hasHit;
            counted += shot.hasHit && there.all[i].hasHit;
            if (std::abs(shot.velocity.z()) > 5) { // skips shots fired while the runner turns round
                // Distance over speed gives the time between the two pictures of the runner. If
                // the server's target is 0.12 m further along at 6 m/s, it is 20 ms newer.
                // Dividing by the signed speed makes this work in both directions.
                newer.push_back((there.all[i].target - shot.target).z() / shot.velocity.z() * 1000);
            }
        }
        std::ranges::sort(newer);
        std::printf(
            "%s: %zu shots, %d hits in the picture, %d of these count; judged %.0f ms after it (%.0f to %.0f)\n",
            line.name, here.all.size(), seen, counted, newer.at(newer.size() / 2), newer.at(newer.size() / 10),
            newer.at(newer.size() * 9 / 10));
        EXPECT_EQ(there.all.size(), here.all.size());
        EXPECT_GT(seen, 0);
        // Allow for two standard deviations, because there are only a few shots.
        const double chance = 2 * std::sqrt(line.wanted * (1 - line.wanted) * seen);
        EXPECT_GE(counted, line.wanted * seen - chance);
    }
}

TEST(Wire, PlayersKnowWhichShotsOfABurstHaveHit) {
    OnlineDuel duel({.delaySeconds = 0.05}, true);
    // Replaces Run: the runner now stands still and survives, and the player's magazine is no
    // longer refilled.
    duel.onStep = [&] { duel.Server().Get<players::ICharacterController>().SetHealth(duel.runner, 1000); };
    duel.Server().Get<players::IPlayersSpawner>().PlacePlayerToPosition(
        duel.runner, OnlineDuel::Stand + core::Vector3(3, 0, 0), core::Quaternion::getIdentity());
    duel.Play(0.5);
    Marksman marksman(duel);
    // The marksman is used here to turn the view to the runner. His own shots don't matter.
    duel.onFrame = [&] { marksman.Frame(); };
    duel.Play(1);
    duel.onFrame = [] {};
    duel.Play(0.5);
    // Subscribes only after the marksman's last bullets have had time to land, so that the list
    // holds nothing but the burst.
    const Shots there(duel.Server().Container(), duel.self, duel.runner);
    platform::Input& keys = duel.game.Host().Input();
    keys.CaptureMouse(true);
    keys.SetKey(platform::Key::MouseLeft, true);
    duel.Play(0.5);
    keys.SetKey(platform::Key::MouseLeft, false);
    duel.Play(0.5);
    std::vector<bool> hits;
    for (const Shots::Shot& shot : there.all) {
        hits.push_back(shot.hasHit);
    }
    EXPECT_GT(std::ranges::count(hits, true), 3);
    // Asks for exactly as many shots as the server has counted, and compares them in order, misses
    // included.
    EXPECT_EQ(duel.Client().Get<match::IWeaponHitsStatisticPlayerTracker>().GetShotsHistory(hits.size()), hits);
}

TEST(Wire, ShotsCountAfterAShortInterruption) {
    constexpr double Seconds = 0.08; // too short to lose the connection, but longer than several frames
    OnlineDuel duel({.delaySeconds = 0.025}, true);
    const Shots there(duel.Server().Container(), duel.self, duel.runner);
    duel.players.front()->link.Unplug();
    // Given while the link is down, so the first attempt can't get through. The test wants exactly
    // one shot on the server: neither a lost command nor a doubled one.
    duel.Inputs().SetInputCommand(duel.self, EInputCommand::Attack);
    duel.Play(Seconds);
    duel.players.front()->link.PlugIn();
    duel.Play(0.5);
    EXPECT_EQ(there.all.size(), 1u);
}

TEST(Wire, ShotsMissedDuringAnInterruptionAreNotHeardAllAtOnce) {
    constexpr int Seconds = 5;
    ConnectedGame match({.loss = 0.02, .delaySeconds = 0.075}, true, 1.003 / 60);
    match.Server().Get<bots::IAiController>().SetLocalIsEnabled(false);
    bool areShooting = true;
    match.onStep = [&] {
        for (const core::EntityId player : match.Server().Players()) {
            const auto& gun = match.There<weapons::Weapon>(player).WeaponInstance;
            if (areShooting && gun && player != match.self) {
                gun->MagazineAmount = gun->MagazineMax;
                match.Server().Get<players::IPlayerInputHandler>().SetInputCommand(player, EInputCommand::Attack);
            }
        }
    };
    core::Lifetime subscriptions;
    const auto count = [&](core::Container& container, int& shots) {
        container.Get<players::IPlayerBusSubscriber>().Subscribe<weapons::WeaponAttackSignal>(
            subscriptions, [&shots](const auto&) { ++shots; });
    };
    int fired = 0;
    int heard = 0;
    count(match.Server().Container(), fired);
    count(match.Client(), heard);
    match.Play(Seconds);
    areShooting = false;
    match.Play(1);
    EXPECT_EQ(heard, fired) << "lost messages are sent again";
    // A whole number, rounded down: 83 shots in five seconds give 16.
    const int shotsPerSecond = fired / Seconds;
    EXPECT_GT(shotsPerSecond, 10);

    areShooting = true;
    int most = 0; // in one frame
    // `last` lives in the callback and keeps the count from the frame before, so the difference is
    // what was heard in a single frame.
    match.onFrame = [&, last = heard]() mutable { most = std::max(most, heard - std::exchange(last, heard)); };
    match.players.front()->link.Unplug();
    match.Play(2);
    match.players.front()->link.PlugIn();
    match.Play(2);
    // At 20 shots a second, the two seconds without a link hide about 40. Played all at once they
    // would be far above the limit of 12.
    EXPECT_LE(most, shotsPerSecond * 0.6);

    match.StallServer(2);
    match.Play(3);
    // Counting starts again after three seconds of recovery. The two counts need not be equal,
    // because shots under way at either end of the two seconds are counted on one side only.
    fired = heard = 0;
    match.Play(2);
    EXPECT_NEAR(heard, fired, shotsPerSecond * 0.3) << "the server's clock has stood still";
}

TEST(Wire, CommandsArriveRightAfterAShortInterruption) {
    constexpr double Seconds = 0.08;
    // The way to the server alone takes 0.1 s, which leaves 0.07 s for sending the command again.
    // Waiting for an answer first would take 0.2 s.
    constexpr double MaxSeconds = 0.17; // from the end of the interruption; less than a round trip
    OnlineDuel duel({.delaySeconds = 0.1}, true);
    for (int i = 0; i < 5; ++i) {
        const int32_t before = duel.There<weapons::Weapon>(duel.self).NextWeaponId.Id;
        const auto hasChanged = [&] { return duel.There<weapons::Weapon>(duel.self).NextWeaponId.Id != before; };
        duel.players.front()->link.Unplug();
        duel.Inputs().SetInputCommand(duel.self, EInputCommand::ChangeWeapon);
        duel.Play(Seconds);
        duel.players.front()->link.PlugIn();
        duel.Play(MaxSeconds);
        EXPECT_TRUE(hasChanged());
        duel.Play(1);
        // Executing the command a second time would bring back the weapon from before, so its old
        // id would show up here.
        EXPECT_TRUE(hasChanged()) << "the command was executed twice";
    }
}

TEST(Wire, PlayersOnSlowMachinesMoveNearlyAsFastAsOthers) {
    OnlineDuel duel({.delaySeconds = 0.025}, true);
    const auto place = [&] { return duel.There<physics::PhysTransform>(duel.self).Position(); };
    const auto metresAt = [&](int framesPerSecond) {
        duel.frameSeconds = 1.0 / framesPerSecond;
        float metres = 0;
        // Both ways are measured from their own start, because the distance over the whole trip
        // would come out near zero.
        for (const platform::Key key : {platform::Key::D, platform::Key::A}) {
            const core::Vector3 start = place();
            duel.game.Host().Input().SetKey(key, true);
            duel.Play(1.5);
            duel.game.Host().Input().SetKey(key, false);
            metres += place().distance(start);
        }
        std::printf("%d frames a second: %.1f m there and back\n", framesPerSecond, metres);
        return metres;
    };
    const float usual = metresAt(30);
    EXPECT_GT(metresAt(5), 0.75f * usual);
}

TEST(Wire, PlayersAreTakenOutOfTheWaterOnce) {
    constexpr float MinJump = 3; // metres
    OnlineDuel duel({.delaySeconds = 0.075}, true);
    const auto place = [&] { return duel.Here<physics::PhysTransform>(duel.self).Position(); };
    for (int fall = 0; fall < 10; ++fall) {
        // Starting heights from 0.5 to 1.4 m make the falls differ in length.
        const core::Vector3 water(3.5f, 0.5f + 0.1f * static_cast<float>(fall), -18);
        duel.Server().Get<players::IPlayersSpawner>().PlacePlayerToPosition(duel.self, water,
                                                                            core::Quaternion::getIdentity());
        int jumps = 0;
        // Taken before the player's game has heard of the move, so that the jump to the water is
        // counted as the first of the two.
        core::Vector3 last = place();
        // Running can't be mistaken for a jump: 3 m within one frame would be about 180 m/s.
        duel.onFrame = [&] { jumps += place().distance(std::exchange(last, place())) > MinJump; };
        duel.Play(3);
        duel.onFrame = [] {};
        EXPECT_EQ(jumps, 2) << "to the water and ashore; fall " << fall;
    }
}

TEST(Wire, PlayersSeeTheirOwnActionsWithinAFewFrames) {
    std::printf("frames from input to picture:\n");
    for (const bool isPredicted : {true, false}) {
        for (const double delay : {0.0, 0.025, 0.05}) {
            OnlineDuel duel({.delaySeconds = delay}, isPredicted);
            const auto frame = static_cast<float>(duel.frameSeconds);
            const platform::SceneObject& eye = duel.Client().Get<battle::IMainCameraProvider>().Get().Object();
            const core::Quaternion ahead = eye.Rotation();
            const int look = duel.FramesUntil(
                [&](int frames) {
                    if (frames == 0) {
                        duel.Inputs().SetLookInput(duel.self, {20, 0}, frame);
                    }
                },
                [&] { return eye.Rotation().angleShortestPath(ahead) > 0.02f; });
            // Lets the previous action settle, so that the next one starts from a steady picture.
            duel.Play(0.5);
            const core::Vector3 stand = eye.Position();
            const int move = duel.FramesUntil(
                [&](int) {
                    // Movement is wished in each frame, as if a key were held, unlike the single
                    // turn and the single shot.
                    duel.Inputs().SetMoveInput(duel.self, {0, 1}, frame);
                },
                [&] { return eye.Position().distance(stand) > 0.01f; });
            duel.Play(0.5);
            const Shots here(duel.Client(), duel.self, duel.runner);
            const Shots there(duel.Server().Container(), duel.self, duel.runner);
            const int shot = duel.FramesUntil(
                [&](int frames) {
                    if (frames == 0) {
                        duel.Inputs().SetInputCommand(duel.self, EInputCommand::Attack);
                    }
                },
                [&] { return !here.all.empty(); });
            duel.Play(0.5);
            // The delay applies to each direction, so 0.025 s is printed as a round trip of 50 ms.
            std::printf("  %3.0f ms, %s: look %d, move %d, shot %d\n", delay * 2000,
                        isPredicted ? "with prediction" : "without", look, move, shot);
            EXPECT_EQ(here.all.size(), 1u) << "the shot is shown only once";
            EXPECT_EQ(there.all.size(), 1u);
            EXPECT_LE(look, 2);
            // Turning has to be quick in both modes. Moves and shots have a limit only with
            // prediction, since otherwise they may wait for the server, for up to 100 ms or six
            // frames here.
            if (isPredicted) {
                EXPECT_LE(move, 3);
                EXPECT_LE(shot, 2);
            }
        }
    }
}

TEST(Wire, PlayersSeeTheirAmmunitionFallWithEachShot) {
    ConnectedGame match({.delaySeconds = 0.075}, true, 1.003 / 60);
    match.Server().Get<bots::IAiController>().SetLocalIsEnabled(false);
    platform::Input& keys = match.game.Host().Input();
    keys.CaptureMouse(true);
    match.Play(1);
    const auto& panel = *match.game.Host().Tree().Find("Canvas")->FindInChildren<battle::BottomPanelView>();
    const auto& hands = match.Here<weapons::Weapon>(match.self);
    int fired = 0;
    core::Lifetime subscription;
    match.Client().Get<players::IPlayerBusSubscriber>().Subscribe<weapons::WeaponAttackSignal>(
        subscription, [&](const weapons::WeaponAttackSignal&) { ++fired; });
    for (const platform::Key other : {platform::Key::Digit2, platform::Key::Digit1}) {
        const auto gun = hands.WeaponInstance;
        const int32_t full = gun->MagazineAmount;
        fired = 0;
        // The panel may be one frame behind, so both counts are allowed. With 30 rounds at first,
        // 3 shots by the last frame and 4 by now, 27 and 26 are right. If a late report from the
        // server put a round back, 28 would fail.
        match.onFrame = [&, firedBefore = 0]() mutable {
            // After the change the panel shows another weapon's magazine, which `full` says
            // nothing about.
            if (hands.WeaponInstance == gun) {
                const int32_t shown = std::stoi(panel.magazine.text.Get());
                EXPECT_LE(shown, full - firedBefore);
                EXPECT_GE(shown, full - fired);
            }
            firedBefore = fired;
        };
        keys.SetKey(platform::Key::MouseLeft, true);
        match.Play(0.3);
        keys.SetKey(platform::Key::MouseLeft, false);
        keys.SetKey(other, true); // the server hasn't reported the last shot yet
        match.Play(1);
        keys.SetKey(other, false);
        EXPECT_GT(fired, 1);
        EXPECT_NE(hands.WeaponInstance, gun);
    }
}

TEST(Wire, PlayersHearAtOnceThatTheirMagazineIsEmpty) {
    constexpr int Magazines = 3;
    ConnectedGame match({.delaySeconds = 0.075}, true, 1.003 / 60);
    match.Server().Get<bots::IAiController>().SetLocalIsEnabled(false);
    match.game.Host().Input().CaptureMouse(true);
    match.Play(3);
    double lastShot = 0;
    int clicks = 0;
    core::Lifetime subscriptions;
    match.Client().Get<players::IPlayerBusSubscriber>().Subscribe<weapons::WeaponAttackSignal>(
        subscriptions, [&](const weapons::WeaponAttackSignal&) { lastShot = match.Now(); });
    match.Client().Get<shell::ISoundController>().OnDebugSoundPlay.Subscribe(
        subscriptions, [&](const shell::DebugSoundData& sound) {
            if (sound.ClipName.starts_with("EmptyMagazine")) {
                ++clicks;
                // Less than the 75 ms that a message takes one way, so the sound can't have waited
                // for the server.
                EXPECT_LT(match.Now() - lastShot, 0.06);
            }
        });
    for (int i = 0; i < Magazines; ++i) {
        match.game.Host().Input().SetKey(platform::Key::MouseLeft, true);
        // Waits for the server's magazine, which empties later than the predicted one. The button
        // is therefore still down when the player's own game runs out.
        match.Until([&] { return match.There<weapons::Weapon>(match.self).WeaponInstance->MagazineAmount == 0; });
        match.game.Host().Input().SetKey(platform::Key::MouseLeft, false);
        match.Play(4); // reloads
    }
    // One click per magazine, although the button is held beyond the last round.
    EXPECT_EQ(clicks, Magazines);
}

TEST(Wire, PlayersSprintAfterALostConnectionEvenIfTheyFlewBefore) {
    using enum players::ECharacterState;
    ConnectedGame match({.delaySeconds = 0.03}, true, 1.003 / 60);
    match.Server().Get<bots::IAiController>().SetLocalIsEnabled(false);
    platform::Input& keys = match.game.Host().Input();
    keys.CaptureMouse(true);
    const auto& movement = match.There<players::CharacterContext>(match.self);
    // Walks forward for 0.3 s before pressing the key, and tells whether the server has entered
    // the state within a second. All keys are released afterwards, and another second passes, so
    // that calls don't affect each other.
    const auto causes = [&](platform::Key key, players::ECharacterState state) {
        keys.SetKey(platform::Key::W, true);
        match.Play(0.3);
        keys.SetKey(key, true);
        const bool hasBegun = match.Until([&] { return movement.CurrentState == state; }, 1);
        keys.ReleaseAll();
        match.Play(1);
        return hasBegun;
    };
    EXPECT_TRUE(causes(platform::Key::F, JetpackFlying));
    LossyLink& link = match.players.front()->link;
    const auto& server = match.game.Containers()->GlobalContainer().Get<net::IGameNetworkService>();
    link.Unplug();
    EXPECT_FALSE(causes(platform::Key::Shift, Sprint)) << "the game hasn't noticed the loss yet";
    // The link must stay down until the loss is noticed. Plugged in sooner, the old connection
    // could simply carry on and nothing would be re-established.
    ASSERT_TRUE(match.Until([&] { return !server.IsConnected(); }));
    link.PlugIn();
    ASSERT_TRUE(match.Until([&] { return server.IsConnected(); }));
    match.Play(3);
    EXPECT_TRUE(causes(platform::Key::Shift, Sprint));
}

TEST(Wire, PlayersWhoJoinARunningMatchDoNotSeeTheOthersAsProtected) {
    ConnectedGame match({.delaySeconds = 0.03}, true, 1.003 / 60);
    match.Server().Get<bots::IAiController>().SetLocalIsEnabled(false);
    match.Play(4); // until nobody is protected any longer
    OnlinePlayer& late = match.Join({.delaySeconds = 0.03}, true, 1.003 / 60);
    size_t seen = 0;
    late.onFrame = [&] {
        core::Container* scene = late.Scene();
        // The newcomer has no scene while the match is loading, so those frames are skipped. After
        // that, each frame is checked, because a wrong state might last only a moment.
        if (auto* entities = scene ? scene->Find<core::EntitiesContext>() : nullptr) {
            // Starts over in each frame, so that the final value is the number of players in the
            // last one.
            seen = 0;
            for (const auto& [id, character] : entities->All<players::Character>()) {
                ++seen;
                // Players with this perk still look protected.
                const bool hasPerk = scene->Get<players::IAuraApplicator>().HasAura<players::DurabilityAura>(id);
                EXPECT_TRUE(hasPerk || !IsInvulnerable(character));
            }
        }
    };
    match.Play(4);
    // Makes sure that the loop really had all players before it, the newcomer included.
    EXPECT_EQ(seen, match.Server().Players().size());
}

TEST(Wire, ClockCountsEverySecondTogetherWithTheServer) {
    constexpr int Seconds = 25; // enough for small delays to add up to a skipped second
    ConnectedGame match({.delaySeconds = 0.03}, true, 1.003 / 60);
    const auto& here = match.Client().Get<match::MatchStatus>();
    const auto& there = match.Server().Get<match::MatchStatus>();
    match.Play(1);
    // Starts with the current value, so that there is something to compare the first change with.
    std::vector<int32_t> shown{here.WholeSecondsLeft()};
    float farthest = 0;
    match.Until(
        [&] {
            if (here.WholeSecondsLeft() != shown.back()) {
                shown.push_back(here.WholeSecondsLeft());
            }
            farthest = std::max(farthest, std::abs(here.SecondsLeft - there.SecondsLeft));
            // The condition is not meant to be met: Until serves here to look at the clocks again
            // and again for the full time.
            return false;
        },
        Seconds);
    ASSERT_GE(shown.size(), static_cast<size_t>(Seconds));
    for (size_t i = 1; i < shown.size(); ++i) {
        // A skipped second, such as 20 after 22, fails here, and so does a clock that jumps back
        // up from 20 to 21.
        EXPECT_EQ(shown[i], shown[i - 1] - 1);
    }
    EXPECT_LT(farthest, 0.2f);
}

} // namespace app
