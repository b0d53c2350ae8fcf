/*
 * Plays whole matches inside one process and compares what the server and the players see. The
 * tests pass conditions to `Until` or `RunUntil`, which advance the network and the frames between
 * checks; many of these conditions also press keys or record measurements. The first tests use
 * `Online` with its real match room, later ones replace the server with `GarblingServer` or bare
 * `Server` objects, and `Seeker` adds a queue that hands out matches. `SwitchForNetwork` replaces
 * a guest's match, so references into that match are valid only until then.
 */
#include "bots/AiController.h"
#include "core/LogCapture.h"
#include "core/math/Angles.h"
#include "inventory/Loot.h"
#include "match/Timers.h"
#include "net/protocol/Frame.h"
#include "net/session/LocalPlayerPrediction.h"
#include "net/session/MatchSearch.h"
#include "net/session/Online.h"
#include "net/session/PredictedPlayer.h"
#include "physics/PhysRigidbodyObject.h"
#include "players/movement/CharacterContext.h"
#include "storage/DataServices.h"
#include "weapons/Arms.h"
#include "weapons/Bullets.h"
#include "weapons/WeaponSignals.h"

#include <cstdlib>
#include <gmock/gmock.h>
#include <random>

// A match on a server, as experienced by players on other devices.

namespace {

using namespace net;
using match::EGameplayState;
using players::EInputCommand;

// Ada isn't predicted here, so her own movement also has to come back from the server before she
// sees it. The match lasts 4 seconds, which lets the same test wait for its end and compare the
// scores.
TEST(OnlineMatch, AppliesInputOnTheServerAndShowsTheResultToOthers) {
    Online online(2, 4);
    Guest& ada = *online.guests[0];
    Guest& ben = *online.guests[1];
    ASSERT_TRUE(
        online.Until([&] { return ada.Is(EGameplayState::GameProcess) && ben.Is(EGameplayState::GameProcess); }));

    auto& prediction = ada.match->Get<ILocalPlayerPredictionController>();
    prediction.SetPredictionEnabled(true);
    EXPECT_TRUE(prediction.PredictionEnabled());
    EXPECT_FALSE(ada.match->Get<game::NetworkSettings>().LocalPlayerPrediction)
        << "a change only takes effect at the next respawn";

    const core::Vector3 start = ada.Place();
    const core::Vector3 other = ben.Place();
    auto& inputs = ada.match->Get<players::IPlayerInputHandler>();
    inputs.SetInputCommand(ada.Self(), EInputCommand::ChangeWeapon);
    // Reads a player's next weapon from the match of another player, to show that the change has
    // passed through the server.
    const auto weapon = [](Guest& eyes, core::EntityId player) {
        return eyes.match->Get<core::EntitiesContext>().Get<weapons::Weapon>(player)->NextWeaponId;
    };
    const auto first = weapon(ben, ada.Self());
    // The condition is also what keeps Ada running: it sends movement at every check until she has
    // moved by more than 1 m and Ben sees her new weapon.
    EXPECT_TRUE(online.Until([&] {
        inputs.SetMoveInput(ada.Self(), {0, 1}, match::StandaloneMatch::FrameSeconds);
        // Has no effect, because Ben isn't controlled from here.
        inputs.SetMoveInput(ben.Self(), {0, 1}, match::StandaloneMatch::FrameSeconds);
        return ada.Place().distance(start) > 1 && weapon(ben, ada.Self()) != first;
    }));
    EXPECT_LT(ben.Place().distance(other), 0.1f);

    ASSERT_TRUE(online.Until([&] { return ada.Is(EGameplayState::GameOver) && ben.Is(EGameplayState::GameOver); }));
    EXPECT_EQ(ada.Score(), ben.Score());
    // The connection also closes when a match has ended normally. That must not count as a loss,
    // or the player would be told about a lost connection after every match.
    online.Until([&] { return !ada.creator.IsConnected(); });
    EXPECT_EQ(ada.losses, 0);
}

// Records the directions of Ada's bullets in her own match and in the server's match, and compares
// them shot by shot. The delay makes her fire several predicted shots before the first answer
// arrives, so both sides must find the same directions independently.
TEST(OnlineMatch, EachBulletFliesTheSameWayOnTheServer) {
    // The server's answer takes longer than the pause between two shots.
    Online online(1, 100, {.delaySeconds = 0.075});
    Guest& ada = *online.guests[0];
    ada.isPredicted = true;
    ASSERT_TRUE(online.Until([&] { return ada.Is(EGameplayState::GameProcess); }));
    // AI on the server is switched off, so that it can't disturb the measurement with actions of
    // its own.
    online.Server()->Get<bots::IAiController>().SetLocalIsEnabled(false);
    core::Lifetime lifetime;
    const auto watch = [&](core::Container& match, std::vector<core::Vector3>& directions) {
        match.Get<players::IPlayerBusSubscriber>().Subscribe<weapons::BulletLaunchSignal>(
            lifetime, [&](const weapons::BulletLaunchSignal& signal) {
                if (signal.OwnerId == ada.Self()) {
                    directions.push_back(signal.Direction);
                }
            });
    };
    std::vector<core::Vector3> here;
    std::vector<core::Vector3> there;
    watch(ada.match->Container(), here);
    watch(online.Server()->Container(), there);
    const auto isReloading = [&](core::Container& match) {
        return match.Get<weapons::IPlayerArmsHelper>().IsReloadingState(ada.Self());
    };
    // Fires until both sides reload. An empty magazine is a common end point: stopping at some
    // moment instead could leave shots on their way that only one side has counted.
    ASSERT_TRUE(online.Until([&] {
        ada.match->Get<players::IPlayerInputHandler>().SetInputCommand(ada.Self(), EInputCommand::FirePress);
        return isReloading(ada.match->Container()) && isReloading(online.Server()->Container());
    }));
    EXPECT_GT(here.size(), 5u);
    // Has to stop the test on failure, because the loop below uses the indices of `here` for
    // `there` too.
    ASSERT_EQ(there.size(), here.size()) << "the last rounds of the magazine count as well";
    constexpr float SlightTurn = 0.01f; // radians
    for (size_t i = 0; i < here.size(); ++i) {
        EXPECT_LT(there[i].angle(here[i]), SlightTurn) << i;
    }
}

// Presses the key for a quick attack faster than attacks can follow one another, over a connection
// with varying delay. Presses that arrive closer together or further apart than they were made
// must not give the server an attack that the player's own match didn't show.
TEST(OnlineMatch, TheServerMakesNoMeleeAttacksThatThePlayerHasNotSeen) {
    Online online(1, 100, {.delaySeconds = 0.03, .jitterSeconds = 0.01});
    Guest& ada = *online.guests[0];
    ada.isPredicted = true;
    ASSERT_TRUE(online.Until([&] { return ada.Is(EGameplayState::GameProcess); }));
    online.Server()->Get<bots::IAiController>().SetLocalIsEnabled(false);
    core::Lifetime lifetime;
    int here = 0;
    int there = 0;
    for (const auto& [match, count] :
         {std::pair{&ada.match->Container(), &here}, {&online.Server()->Container(), &there}}) {
        // The handler gets its own copy of the pointer, because the list that `count` belongs to
        // is gone after the loop while the subscription goes on.
        match->Get<players::IPlayerBusSubscriber>().Subscribe<weapons::WeaponAttackSignal>(
            lifetime, [&ada, counted = count](const weapons::WeaponAttackSignal& signal) {
                *counted += signal.PlayerId == ada.Self();
            });
    }
    using Clock = std::chrono::steady_clock;
    const Clock::time_point start = Clock::now();
    int presses = 0;
    online.Until([&] {
        constexpr double SecondsPerPress = 0.1; // a third of the time that an attack takes
        constexpr int Presses = 40;
        const double seconds = std::chrono::duration<double>(Clock::now() - start).count();
        // Spaces the presses by real time: the first one comes at once and the fortieth after 3.9
        // seconds. The check may run many times in between without pressing again.
        if (presses < Presses && seconds > presses * SecondsPerPress) {
            ada.match->Get<players::IPlayerInputHandler>().SetInputCommand(ada.Self(), EInputCommand::QuickAttack);
            ++presses;
        }
        // Ends after 4.5 seconds. The time after the last press lets attacks that are still on
        // their way reach the server and be counted.
        return seconds > (Presses + 5) * SecondsPerPress;
    });
    // Both sides need several attacks, otherwise the comparison below would also hold if no attack
    // had happened at all.
    EXPECT_GT(here, 5);
    EXPECT_GT(there, 5);
    // The server may make fewer attacks than the player has seen, but not more.
    EXPECT_LE(there, here);
}

size_t CountPlayers(Guest& eyes) {
    return eyes.match->Get<core::EntitiesContext>().Count<players::Player>();
}

// Sends the same commands to a server for testers and to a normal one, and watches the effects
// mainly through Ben, who didn't send them.
TEST(OnlineMatch, ExecutesDebugCommandsOnlyOnTestServers) {
    for (const bool isForTesters : {true, false}) {
        SCOPED_TRACE(isForTesters);
        Online online(2, 100, {}, isForTesters);
        Guest& ada = *online.guests[0];
        Guest& ben = *online.guests[1];
        ASSERT_TRUE(
            online.Until([&] { return ada.Is(EGameplayState::GameProcess) && ben.Is(EGameplayState::GameProcess); }));
        const inventory::ItemId hammer("Weapon.MeleeSledgehammer");
        const auto hasHammer = [&] {
            const auto& entities = ben.match->Get<core::EntitiesContext>();
            return entities.Get<inventory::PlayerInventory>(ada.Self())->FindIndexOfWeapon(hammer) >= 0;
        };
        const auto secondsLeft = [&] { return ben.match->Get<match::ITimer>().CurrentTime(); };
        // The match lasts 100 seconds, so the timer can fall below 60 this early only through the
        // command that sets it to 50. The command with 20,000 seconds is sent after that one: if
        // the server accepted it, the timer would be high again and this would be false.
        const auto isLate = [&] { return secondsLeft() < 60; };
        const size_t playersBefore = CountPlayers(ben);
        ASSERT_FALSE(hasHammer());

        ada.service.SendDebugCommand(match::SpawnBotCommand{ada.Place(), {}, game::EPlayerTeam::Bravo});
        ada.service.SendDebugCommand(match::ChangeWeaponCommand{ada.Self(), hammer});
        ada.service.SendDebugCommand(match::SetTimerTimeCommand{50});
        ada.service.SendDebugCommand(match::SetTimerTimeCommand{20'000}); // more than a server accepts
        // On a test server, this waits until both players see the effects. On a normal server
        // there is nothing to wait for, so two seconds of match time pass, in which forbidden
        // effects would have had time to appear.
        const bool isDone = online.Until([&, end = secondsLeft() - 2] {
            const bool isEverything =
                CountPlayers(ada) > playersBefore && CountPlayers(ben) > playersBefore && hasHammer() && isLate();
            return isEverything || (!isForTesters && secondsLeft() < end);
        });
        EXPECT_TRUE(isDone);
        EXPECT_EQ(CountPlayers(ben), playersBefore + (isForTesters ? 1 : 0));
        EXPECT_EQ(hasHammer(), isForTesters);
        EXPECT_EQ(ben.match->Get<core::EntitiesContext>().Has<SharedDebugInfo>(ada.Self()), isForTesters);
        EXPECT_EQ(isLate(), isForTesters);
    }
}

// Ada sends unreadable commands and then far too many valid ones. She has to lose her connection,
// while Ben must be able to play on.
TEST(OnlineMatch, SurvivesInvalidAndExcessiveDebugCommands) {
    Online online(2, 100, {}, true);
    Guest& ada = *online.guests[0];
    Guest& ben = *online.guests[1];
    ASSERT_TRUE(
        online.Until([&] { return ada.Is(EGameplayState::GameProcess) && ben.Is(EGameplayState::GameProcess); }));
    // The raw texts go directly through the session, because `SendDebugCommand` takes only command
    // objects. They are an empty text, incomplete JSON, and a type that isn't a command.
    const auto session = ada.service.GetSession();
    for (const char* text : {"", "{", "{\"$type\":\"System.Object, System\"}"}) {
        session->SendReliableMessageOrdered(DebugCommandDtoC2S{text});
    }
    // The commands use a remote position and cast the numbers 0 to 10 to teams, so that the server
    // has to cope with unusual values as well as with the quantity.
    constexpr int Flood = 1000;
    for (int i = 0; i < Flood; ++i) {
        ada.service.SendDebugCommand(
            match::SpawnBotCommand{{9999, -9999, 9999}, {0, 0, 0, 0}, game::EPlayerTeam(i % 11)});
    }
    EXPECT_TRUE(online.Until([&] { return ada.losses > 0; })) << "a client that sends too much is disconnected";
    // Ben's movement shows that the server still handles input after the flood, and not merely
    // that his connection is open.
    const core::Vector3 start = ben.Place();
    EXPECT_TRUE(online.Until([&] {
        ben.match->Get<players::IPlayerInputHandler>().SetMoveInput(ben.Self(), {0, 1},
                                                                    match::StandaloneMatch::FrameSeconds);
        return ben.Place().distance(start) > 1;
    }));
    // Far fewer players than the 1000 requested ones may appear, so there has to be a limit on how
    // many commands take effect.
    EXPECT_LE(CountPlayers(ben), 30u);
    EXPECT_EQ(ben.losses, 0);
}

TEST(OnlineMatch, ShowsDroppedWeaponsToOthers) {
    Online online(2, 100);
    Guest& ada = *online.guests[0];
    Guest& ben = *online.guests[1];
    ASSERT_TRUE(
        online.Until([&] { return ada.Is(EGameplayState::GameProcess) && ben.Is(EGameplayState::GameProcess); }));
    online.Server()->Get<bots::IAiController>().SetLocalIsEnabled(false);
    // Takes the match as a parameter, so that the same question can be put to the server, to Ada
    // and to Ben.
    const auto weaponOf = [&](core::Container& match) {
        return match.Get<core::EntitiesContext>().Get<weapons::Weapon>(ada.Self())->WeaponId;
    };
    // Finds the loot by its previous owner, because other items may lie around in the scene. If
    // Ada has dropped nothing, the result is an empty id and the origin.
    const auto thrownBy = [&](core::Container& match) { // returns the dropped weapon and its position
        auto& entities = match.Get<core::EntitiesContext>();
        for (const auto& [id, loot] : entities.All<inventory::ItemLoot>()) {
            if (loot.PreviousOwner == ada.Self()) {
                return std::pair(loot.ItemId, entities.Get<physics::PhysTransform>(id)->Position());
            }
        }
        return std::pair(inventory::ItemId(), core::Vector3());
    };
    // Has to be read before the throw, as Ben sees another weapon in her hands afterwards.
    const inventory::ItemId weapon = weaponOf(ben.match->Container());
    ada.match->Get<players::IPlayerInputHandler>().SetInputCommand(ada.Self(), EInputCommand::ThrowWeaponAway);
    ASSERT_TRUE(online.Until([&] { return thrownBy(ben.match->Container()).first == weapon; }));
    EXPECT_LT(thrownBy(ben.match->Container()).second.distance(thrownBy(online.Server()->Container()).second), 0.1f);
    EXPECT_TRUE(online.Until([&] { return weaponOf(ben.match->Container()) != weapon; }));
    // Ada's own match may learn of the replacement later or earlier than Ben's, so this waits for
    // both to agree instead of comparing once.
    EXPECT_TRUE(online.Until([&] { return weaponOf(ada.match->Container()) == weaponOf(ben.match->Container()); }));
}

/// The player runs in a circle and looks up and down. Measures the delay of the first movement, and the distance to the
/// server's position.
TEST(OnlineMatch, PredictedPlayerMovesImmediatelyAndStaysCloseToTheServersPosition) {
    constexpr float Frame = match::StandaloneMatch::FrameSeconds;
    for (const LinkFaults& faults :
         {LinkFaults{}, LinkFaults{.loss = 0.02, .delaySeconds = 0.05, .jitterSeconds = 0.01}}) {
        Online online(2, 12, faults);
        Guest& ada = *online.guests[0];
        Guest& ben = *online.guests[1];
        ada.isPredicted = true;
        // While `isLoading` is set, `Guest::Frame` skips Ben's frames, so the match can't begin
        // and Ada waits for more than three seconds. This creates the long wait before the first
        // prediction.
        ben.isLoading = true;
        online.Until([&] { return ada.match && ada.match->clock.GameSeconds() > 3; });
        ben.isLoading = false;
        ASSERT_TRUE(
            online.Until([&] { return ada.Is(EGameplayState::GameProcess) && ben.Is(EGameplayState::GameProcess); }));
        auto& inputs = ada.match->Get<players::IPlayerInputHandler>();
        auto& self = ada.match->Get<PredictedPlayer>();
        const core::EntityId id = ada.Self();
        const auto lookOf = [&](Guest& eyes) {
            return eyes.match->Get<core::EntitiesContext>().Get<players::Body>(id)->Look;
        };
        std::vector<float> errors;
        const core::Vector3 start = ada.Place();
        std::optional<uint64_t> firstMove;
        const uint64_t begin = ada.match->clock.FrameCount();
        uint64_t last = begin;
        // The condition is checked more often than frames are run. It returns early unless the
        // frame number has changed, so that there is one measured error and one set of inputs per
        // frame.
        online.Until([&] {
            const uint64_t now = ada.match->clock.FrameCount();
            if (now == last) {
                return false;
            }
            last = now;
            if (!firstMove && ada.Place().distance(start) > 0.001f) {
                firstMove = now - begin;
            }
            errors.push_back(self.Error());
            inputs.SetMoveInput(id, {0, 1}, Frame);
            // Two degrees per frame make a full circle in 180 frames. The vertical direction
            // changes every 30 frames, so the view swings up and down instead of staying at a
            // limit.
            inputs.SetLookInput(id, {2, now / 30 % 2 ? 1.0f : -1.0f}, Frame);
            return now - begin > 240;
        });
        // Players start moving in the next physics step, at most three frames later.
        EXPECT_LE(firstMove.value_or(100), 3u);
        // Sorting makes the shares readable by index: of 241 errors, number 120 is the median, and
        // 241 * 95 / 100 = 228 marks the limit for 95 of 100.
        std::ranges::sort(errors);
        std::printf("from the server's place: half up to %.2f m, 95 of 100 up to %.2f, the most %.2f\n",
                    errors[errors.size() / 2], errors[errors.size() * 95 / 100], errors.back());
        EXPECT_GT(errors[errors.size() / 2], 0) << "predictions are compared from the start, even after a long wait";
        EXPECT_LT(errors[errors.size() / 2], 0.5f); // only the median: the largest errors depend on the machine's load
        // Resets the clock while answers from the server are still on their way, as happens at the start of a match.
        ada.match->Get<core::ITimeStampProvider>().Start();
        // Sixty frames without input let Ada come to rest and the last states reach Ben, so that
        // the remaining differences aren't just delay.
        const auto end = ada.match->clock.FrameCount() + 60;
        online.Until([&] { return ada.match->clock.FrameCount() > end; });
        const core::Vector3 seen = ben.match->Get<core::EntitiesContext>().Get<physics::PhysTransform>(id)->Position();
        EXPECT_LT(seen.distance(ada.Place()), 0.1f);
        // The horizontal angle is compared with `DeltaAngle`, because after a full turn both sides
        // may show the same direction with numbers 360 degrees apart.
        EXPECT_NEAR(core::DeltaAngle(lookOf(ada).x, lookOf(ben).x), 0, 0.1f);
        EXPECT_NEAR(lookOf(ada).y, lookOf(ben).y, 0.1f);
    }
}

// The attack is entered before the turn, but in the same frame. On the server, the shot must
// already go in the new direction.
TEST(OnlineMatch, ShotsFollowATurnInTheSameFrame) {
    Online online(1, 100);
    Guest& ada = *online.guests[0];
    ada.isPredicted = true;
    ASSERT_TRUE(online.Until([&] { return ada.Is(EGameplayState::GameProcess); }));
    online.Server()->Get<bots::IAiController>().SetLocalIsEnabled(false);
    auto& entities = online.Server()->Get<core::EntitiesContext>();
    const core::EntityId id = ada.Self();
    // Waits for the weapon to be ready, so that the attack belongs to the frame of the turn and
    // isn't held up.
    ASSERT_TRUE(online.Until([&] {
        return ada.match->Get<core::EntitiesContext>().Get<weapons::ArmsContext>(id)->CurrentState ==
               weapons::EArmsState::Armed;
    }));
    std::optional<core::Vector3> aim;
    core::Lifetime lifetime;
    online.Server()->Get<players::IPlayerBusSubscriber>().Subscribe<weapons::WeaponAttackSignal>(
        lifetime, [&](const weapons::WeaponAttackSignal& signal) {
            if (signal.PlayerId == id) {
                // Has to be read inside the handler: the aim is needed at the moment of the shot,
                // and it may have changed by the time that `Until` checks its condition.
                aim = entities.Get<players::Body>(id)->Aim.Direction;
            }
        });
    const core::Vector2 look = ada.match->Get<core::EntitiesContext>().Get<players::Body>(id)->Look;
    auto& inputs = ada.match->Get<players::IPlayerInputHandler>();
    inputs.SetInputCommand(id, EInputCommand::Attack);
    inputs.SetLookInput(id, {90, 0}, match::StandaloneMatch::FrameSeconds);
    ASSERT_TRUE(online.Until([&] { return aim.has_value(); }));
    // With x before z, the angle is 0 along the z axis and 90 along the x axis, like the
    // horizontal look angle. A shot fired before the turn would be about 90 degrees off, far
    // beyond the tolerance of 10.
    const float yaw = std::atan2(aim->x(), aim->z()) * core::DegreesPerRadian;
    EXPECT_NEAR(core::DeltaAngle(look.x, yaw), 90, 10);
}

// Moves Ada off an edge in her own match only, while she still stands on it on the server. The
// prediction must bring her back up, although she is already falling.
TEST(OnlineMatch, PredictedPlayerReturnsToAnEdgeAfterFallingOffItOnlyHere) {
    Online online(1, 1000, {.delaySeconds = 0.04});
    Guest& ada = *online.guests[0];
    ada.isPredicted = true;
    ASSERT_TRUE(online.Until([&] { return ada.Is(EGameplayState::GameProcess); }));
    server::OnlineMatch& server = *online.Server();
    server.Get<bots::IAiController>().SetLocalIsEnabled(false);
    const core::Vector3 edge(-14.0f, 3, -5.7f); // of a gallery
    server.Get<players::IPlayersSpawner>().PlacePlayerToPosition(ada.Self(), edge, core::Quaternion::getIdentity());
    const auto there = [&] {
        return server.Get<core::EntitiesContext>().Get<physics::PhysTransform>(ada.Self())->Position();
    };
    // Waits until her own match has taken over the new place, otherwise that correction would hide
    // the shift made below.
    ASSERT_TRUE(online.Until([&] { return ada.Place().distance(edge) < 0.1f; }));
    auto& here = *ada.match->Get<core::EntitiesContext>().GetShared<physics::PhysTransform>(ada.Self());
    // Writes to the transform in Ada's match directly, so the server learns nothing of it.
    here.SetPosition(edge + core::Vector3(0.5f, 0, 0));
    const uint64_t begin = ada.match->clock.FrameCount();
    float lowest = edge.y();
    // Follows her for 120 frames, about two seconds, and remembers the lowest point.
    online.Until([&] {
        lowest = std::min(lowest, ada.Place().y());
        return ada.match->clock.FrameCount() > begin + 120;
    });
    // She starts at a height of 3 m. Falling below 2.9 proves that she really left the edge, and
    // staying above 1.5 that she was brought back in time.
    EXPECT_LT(lowest, 2.9f);
    EXPECT_GT(lowest, 1.5f);
    EXPECT_LT(ada.Place().distance(there()), 0.1f);
}

// The server makes Ada jump without her own match having predicted it. Her displayed position must
// approach the server's height gradually instead of leaping up in one frame.
TEST(OnlineMatch, PredictedPlayerIsNotLiftedAtOnceDuringAJumpOnTheServerOnly) {
    Online online(1, 1000);
    Guest& ada = *online.guests[0];
    ada.isPredicted = true;
    ASSERT_TRUE(online.Until([&] { return ada.Is(EGameplayState::GameProcess); }));
    server::OnlineMatch& server = *online.Server();
    server.Get<bots::IAiController>().SetLocalIsEnabled(false);
    const float floor = ada.Place().y();
    // Stays bound to the position inside the server's transform, so later reads give the current
    // height and not that of this moment.
    const auto& there = server.Get<core::EntitiesContext>().Get<physics::PhysTransform>(ada.Self())->Position();
    for (int jump = 0; jump < 5; ++jump) {
        // The command goes straight to the server's input handler. Through Ada's own match she
        // would predict the jump, and there would be nothing to correct.
        server.Get<players::IPlayerInputHandler>().ProcessInputCommand(ada.Self(), EInputCommand::Jump, {});
        ASSERT_TRUE(online.Until([&] { return there.y() > floor + 0.2f; }));
        // Different speeds, because players are at rest for a step at the top of some jumps.
        physics::PhysRigidbodyObject& body =
            *server.Get<core::EntitiesContext>().Get<players::PlayerRigidbody>(ada.Self())->RigidBody;
        // The five jumps get between 0 and 0.4 m/s of additional upward speed.
        body.SetLinearVelocity(body.LinearVelocity() + core::Vector3(0, 0.1f * static_cast<float>(jump), 0));
        const uint64_t begin = ada.match->clock.FrameCount();
        float last = ada.Place().y();
        float longestRise = 0; // in one frame
        float highestThere = floor;
        online.Until([&] {
            // `std::exchange` stores the current height and returns the former one, which gives
            // the rise since the last check. Checks between two frames yield zero and don't change
            // the maximum.
            longestRise = std::max(longestRise, ada.Place().y() - std::exchange(last, ada.Place().y()));
            highestThere = std::max(highestThere, there.y());
            return ada.match->clock.FrameCount() > begin + 60;
        });
        // First makes sure that the server's jump was high enough to matter. Moving Ada up at once
        // by the 0.2 m that the server is ahead at the start would already exceed the limit of
        // 0.1.
        EXPECT_GT(highestThere, floor + 0.7f);
        EXPECT_LT(longestRise, 0.1f);
    }
}

// Gives Ada a wrong stamina and later a wrong speed in flight, and checks that each is corrected
// by the server's values.
TEST(OnlineMatch, PredictedPlayerFliesAsOnTheServer) {
    Online online(1, 1000, {.delaySeconds = 0.04});
    Guest& ada = *online.guests[0];
    ada.isPredicted = true;
    ASSERT_TRUE(online.Until([&] { return ada.Is(EGameplayState::GameProcess); }));
    const core::EntityId id = ada.Self();
    server::OnlineMatch& server = *online.Server();
    server.Get<bots::IAiController>().SetLocalIsEnabled(false);
    const auto& character = *ada.match->Get<core::EntitiesContext>().Get<players::Character>(id);
    ASSERT_EQ(character.Stamina, 100);
    // Changes the stamina on the server only. Her own match still has 100 and gets below 90 only
    // by taking over the server's value, since she hasn't begun to fly yet.
    server.Get<players::ICharacterController>().SetStamina(id, 50);
    EXPECT_TRUE(online.Until([&] { return character.Stamina < 90; })) << "flights must end at the same time";

    auto& inputs = ada.match->Get<players::IPlayerInputHandler>();
    inputs.SetInputCommand(id, EInputCommand::SelectKineticAbility, 1);
    inputs.SetInputCommand(id, EInputCommand::KineticAbilityActivate);
    const auto isFlying = [id](bots::HeadlessMatch& match) {
        return match.Get<core::EntitiesContext>().Get<players::CharacterContext>(id)->CurrentState ==
               players::ECharacterState::JetpackFlying;
    };
    // The wrong speed may only be added once both sides are flying and Ada is well above the
    // ground, where no contact with the floor can slow her down.
    ASSERT_TRUE(online.Until([&] { return isFlying(*ada.match) && isFlying(server) && ada.Place().y() > 1; }));

    physics::PhysRigidbodyObject& body =
        *ada.match->Get<core::EntitiesContext>().Get<players::PlayerRigidbody>(id)->RigidBody;
    // 3 m/s sideways, in her own match only.
    body.SetLinearVelocity(body.LinearVelocity() + core::Vector3(3, 0, 0));
    // Also stops when the flight ends, because landing would remove the wrong speed as well. The
    // next check tells the two cases apart.
    EXPECT_TRUE(online.Until([&] { return std::abs(body.LinearVelocity().x()) < 0.5f || !isFlying(*ada.match); }));
    EXPECT_TRUE(isFlying(*ada.match)) << "the wrong speed must not last until the end of the flight";
}

/// Checks that AI controls the player until the connection or the window is back, and that the player then continues
/// smoothly.
void ExpectTakeoverDuring(void (*leave)(Guest& who), void (*comeBack)(Guest& who)) {
    // Both ways of being absent run through the same steps: leave, wait until the server has moved
    // the player, come back, and compare for 60 frames.
    Online online(1, 1000);
    Guest& ada = *online.guests[0];
    ada.isPredicted = true;
    ASSERT_TRUE(online.Until([&] { return ada.Is(EGameplayState::GameProcess); }));
    const core::EntityId id = ada.Self();
    server::OnlineMatch& server = *online.Server();
    // Stops AI for the players before Ada leaves, so that movement on the server afterwards is due
    // to the takeover.
    for (const core::EntityId other : server.Players()) {
        server.Get<bots::IAiController>().StopAi(other);
    }
    const auto there = [&] { return server.Get<core::EntitiesContext>().Get<physics::PhysTransform>(id)->Position(); };
    const auto lookOf = [&](bots::HeadlessMatch& match) {
        return match.Get<core::EntitiesContext>().Get<players::Body>(id)->Look;
    };
    const core::Vector3 start = there();
    const float look = lookOf(*ada.match).x;
    leave(ada);
    // Waits until AI has moved her by more than 5 m and turned her by more than 30 degrees. With
    // smaller differences, the checks below could pass even if nothing were restored.
    ASSERT_TRUE(online.Until(
        [&] { return there().distance(start) > 5 && std::abs(core::DeltaAngle(lookOf(server).x, look)) > 30; }));
    comeBack(ada);
    // Her own match must first take over the place to which AI has led her. Only from then on is
    // the distance between both sides meaningful.
    ASSERT_TRUE(online.Until([&] { return ada.Place().distance(start) > 3; }));
    constexpr uint64_t Frames = 60;
    const uint64_t begin = ada.match->clock.FrameCount();
    float farthest = 0;
    online.Until([&] {
        farthest = std::max(farthest, ada.Place().distance(there()));
        // The position comes from the server, but the view direction stays the one she had before
        // leaving, although AI has turned her on the server.
        EXPECT_NEAR(core::DeltaAngle(lookOf(*ada.match).x, look), 0, 0.1f);
        return ada.match->clock.FrameCount() > begin + Frames;
    });
    EXPECT_LT(farthest, 1.5f) << "the player isn't pulled back and forth";
    // By now the server must have taken over her direction, not the other way round.
    EXPECT_NEAR(core::DeltaAngle(lookOf(server).x, look), 0, 0.5f);
    EXPECT_LT(ada.Place().distance(there()), 0.1f);
}

TEST(OnlineMatch, ReturningPlayersContinueSmoothlyAndKeepTheirViewDirection) {
    ExpectTakeoverDuring([](Guest& who) { who.link.Unplug(); }, [](Guest& who) { who.link.PlugIn(); });
    // The connection stays up in this case. The player is absent only because `IsMatchVisible`
    // returns false.
    ExpectTakeoverDuring([](Guest& who) { who.hasMinimised = true; }, [](Guest& who) { who.hasMinimised = false; });
}

/// A match with two players. The first one loses the connection for a while. The other one stays connected, and shows
/// how the match really ended.
class InterruptedMatch {
public:
    static constexpr float MatchSeconds = 8;

    // Takes the start and the length of the cut, both in seconds since construction. A cut from 0
    // therefore begins before the players have joined.
    InterruptedMatch(float from, float seconds) : _from(from), _to(from + seconds) {}

    void Run() {
        const float seconds = std::chrono::duration<float>(std::chrono::steady_clock::now() - _begin).count();
        // Sets the state of the link anew at every step, so no separate events for the start and
        // the end of the cut are needed.
        seconds > _from&& seconds < _to ? _lost.link.Unplug() : _lost.link.PlugIn();
        _online.Run();
    }
    // The witness must have finished too, because `Check` compares against its score. The
    // interrupted player has either reached the end of the match or been told that there is no way
    // back.
    bool IsDecided() { return (IsBack() || _lost.isGivenUp) && _witness.Is(EGameplayState::GameOver); }
    bool IsBack() { return _lost.Is(EGameplayState::GameOver); }
    void Check() {
        SCOPED_TRACE(core::Format("cut from {0} to {1} s", _from, _to));
        EXPECT_TRUE(IsDecided());
        // A player who returned must have the same final score as the witness. One who didn't must
        // have received an error text, as giving up without a reason isn't allowed.
        if (IsBack()) {
            EXPECT_EQ(_lost.Score(), _witness.Score());
        } else {
            EXPECT_NE(_lost.fault, "");
            std::printf("not back: cut from %.2f to %.2f s; %s\n", _from, _to, _lost.fault.c_str());
        }
    }

private:
    std::chrono::steady_clock::time_point _begin = std::chrono::steady_clock::now();
    float _from;
    float _to;
    // Has to be declared before the two references below, which are bound to its guests during
    // construction.
    Online _online{2, MatchSeconds};
    Guest& _lost = *_online.guests[0];
    Guest& _witness = *_online.guests[1];
};

/// Cuts connections at random moments, even before the match and in its last second. Up to ten matches run at the same
/// time, and in one of them the connection stays cut until long after the match has ended. Set CUTS=100 to cut a
/// hundred connections.
TEST(OnlineMatch, ReconnectsOrReportsAnErrorWheneverTheConnectionIsCut) {
    constexpr float ForLong = 17; // seconds; longer than a few connection attempts
    // Cuts can start up to one second after the regular end of the match, when the result is just
    // being delivered.
    std::uniform_real_distribution<float> start(0, InterruptedMatch::MatchSeconds + 1);
    std::uniform_real_distribution<float> length(0.1f, 6);
    constexpr size_t AtOnce = 10;
    constexpr std::chrono::seconds Patience(60);
    const char* wish = std::getenv("CUTS");
    // The fixed seed repeats the same cuts in every run.
    std::mt19937 random(7);
    // Each round uses up to ten of the wanted cuts. The long cut counts as one of them, so the
    // default of 5 gives one long and four random cuts, and 100 gives ten rounds of ten.
    for (int left = wish ? std::atoi(wish) : 5; left > 0;) {
        std::vector<std::unique_ptr<InterruptedMatch>> matches;
        matches.push_back(std::make_unique<InterruptedMatch>(2, ForLong));
        for (--left; matches.size() < AtOnce && left > 0; --left) {
            // Drawn in a separate statement, because the order in which arguments are evaluated
            // isn't fixed. Two draws within one call could swap the numbers with another compiler.
            const float from = start(random);
            matches.push_back(std::make_unique<InterruptedMatch>(from, length(random)));
        }
        const auto end = std::chrono::steady_clock::now() + Patience;
        // All matches advance in turn on this thread until the last one is decided. If the time
        // runs out first, `Check` reports those that aren't.
        while (std::chrono::steady_clock::now() < end &&
               !std::ranges::all_of(matches, [](const auto& match) { return match->IsDecided(); })) {
            for (const auto& match : matches) {
                match->Run();
            }
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        for (const auto& match : matches) {
            match->Check();
        }
    }
}

/// A server that changes a few bits in some of the messages to its only player, unless `isDamaging` is false.
class GarblingServer {
public:
    GarblingServer(Transport& transport, std::mt19937& random, bool isDamaging = true)
        : _random(random),
          _isDamaging(isDamaging),
          _server(transport, {.application = game::NetworkSettings().GameApplication, .port = 0, .maxConnections = 9}) {
        _server.Connected.Subscribe(_lifetime, [this](const std::shared_ptr<Session>& session) { Listen(session); });
        // Each record is a variant, and visiting it passes the actual message type to `Send`.
        _match.OnRecord().Subscribe(_lifetime, [this](const EntityRecord& record) {
            std::visit([this](const auto& one) { Send(one); }, record);
        });
    }

    int32_t Port() const { return _server.Port(); }
    // Runs one step of the match and sends the new state. Until the player is synchronised, `Send`
    // drops it.
    void Frame() {
        _match.Frame();
        Send(_match.State());
    }

    int damaged = 0;
    bool isFrozen = false; // never sends the first state

private:
    // A player who reconnects arrives with a new session. It replaces the old one, and ordinary
    // messages are held back again until this session has received the full state.
    void Listen(const std::shared_ptr<Session>& session) {
        _player = session;
        _isSynced = false;
        session->AddMessageHandler<JoinMatchDtoC2S>(_lifetime, [this](const auto&) { Send(_match.InfoFor(1), true); });
        session->AddMessageHandler<PlayerReconnectMessageC2S>(_lifetime, [this](const auto&) {
            Send(PlayerReconnectMessageS2C{.GameState = GameRoomState::InGame}, true);
        });
        session->AddMessageHandler<ApplyFirstStateDtoS2C>(_lifetime, [this](const ApplyFirstStateDtoS2C& message) {
            // The same message type serves as request and as confirmation. Confirmations have
            // `IsReceived` set and must not be answered, or the full state would be sent again.
            if (!message.IsReceived && !isFrozen) {
                Send(ApplyFirstStateDtoS2C{.PlayerId = 1, .FullWorldStateDto = _match.FullState()}, true);
                Send(_match.Status(), true);
                Send(PlayerMatchStartDtoS2C(), true);
                // Set only after the full state, the status and the start message are sent, so
                // that no record can overtake them.
                _isSynced = true;
            }
        });
    }

    // Answers are sent at once, everything else only after synchronisation. Serialises and frames
    // the message itself, instead of using the session's methods, so that the finished bytes can
    // be changed.
    template <class T>
    void Send(const T& message, bool isAnswer = false) {
        // The session may have ended since the last message. In that case there is nobody to send
        // to.
        const auto session = _player.lock();
        if (!session || !(isAnswer || _isSynced)) {
            return;
        }
        const auto payload = _serializer.Serialize(message);
        Packet packet(payload.size() + FrameOverhead);
        WriteFrame(ProtocolVersion, payload, packet.Bytes());
        // One in 4 answers is damaged, but only one in 101 other messages. Records and states come
        // in every frame, so a higher share would rarely let a match get far.
        const unsigned healthy = isAnswer ? 3 : 100; // undamaged messages for each damaged one
        if (_isDamaging && _random() % (healthy + 1) == 0) {
            ++damaged;
            constexpr size_t VersionBytes = 4;
            // Flips one to three bits. The offsets start behind the first four bytes, so the
            // version stays intact and the damage hits the rest of the frame.
            for (size_t flips = 1 + _random() % 3; flips > 0; --flips) {
                packet.Bytes()[VersionBytes + _random() % (packet.Bytes().size() - VersionBytes)] ^=
                    static_cast<uint8_t>(1 << _random() % 8);
            }
        }
        session->GetConnection().Send(std::move(packet), EDelivery::ReliableOrdered);
    }

    // A reference, so that successive servers continue the same sequence and damage different
    // messages.
    std::mt19937& _random;
    bool _isDamaging;
    Server _server;
    server::OnlineMatch _match{match::StandaloneMatch::DefaultMatch(), {{players::PlayerInfo{.Name = "Ada"}}}};
    std::weak_ptr<Session> _player;
    bool _isSynced = false;
    ProtoSerializer _serializer;
    // Declared last and therefore destroyed first, before the members that the handlers use.
    core::Lifetime _lifetime;
};

/// Damaged messages from a server must not stop the player's program. Set ATTACK_SECONDS=600 to run the test for ten
/// minutes.
TEST(OnlineMatch, SurvivesDamagedMessages) {
    const char* seconds = std::getenv("ATTACK_SECONDS");
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(seconds ? std::atoi(seconds) : 2);
    std::mt19937 random(5);
    int damaged = 0;
    int synced = 0;
    // Plays one match after another until the time is up, each with a new server and player,
    // because a damaged message may end a match early.
    while (std::chrono::steady_clock::now() < end) {
        constexpr int Frames = 1200; // per match
        core::Scheduler scheduler;
        Transport transport(scheduler);
        GarblingServer server(transport, random);
        Guest guest(transport, server.Port());
        core::Lifetime lifetime;
        guest.creator.WorldSynced.Subscribe(lifetime, [&] { ++synced; });
        // 1200 frames are 20 seconds of play at 60 frames per second, but take little real time,
        // as the scheduler advances by a whole frame for each millisecond of sleep.
        for (int frame = 0; frame < Frames && !guest.isGivenUp && std::chrono::steady_clock::now() < end; ++frame) {
            scheduler.Advance(match::StandaloneMatch::FrameSeconds);
            server.Frame();
            guest.Frame();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        damaged += server.damaged;
    }
    // Without these two checks the test would also pass if no message had been damaged, or if no
    // player had ever got into a match.
    EXPECT_GT(damaged, 0);
    EXPECT_GT(synced, 0);
}

// Cuts the connection to the match while the queue stays reachable, and lets the queue give a
// different answer about the match in each row.
TEST(OnlineMatch, StopsReconnectingSoonAfterTheQueueReportsTheEndOfTheMatch) {
    struct Row {
        GameRoomState answer;
        bool leaves; // whether the player leaves before the answer arrives
        bool isGivenUp;
        bool isOver;
        bool isLoading = false; // whether the connection is lost before the player's score has arrived
    };
    constexpr Row Rows[] = {{GameRoomState::InGame, false, false, false},
                            {GameRoomState::Ended, false, true, true},
                            {GameRoomState::Ended, true, false, false},
                            {GameRoomState::Silent, false, true, false},
                            {GameRoomState::Silent, false, true, false, true}};
    for (const auto& [answer, leaves, isGivenUp, isOver, isLoading] : Rows) {
        core::Scheduler scheduler;
        Transport transport(scheduler);
        std::mt19937 random;
        GarblingServer server(transport, random, false);
        // A frozen server never sends the first state, so `WorldSynced` can't be awaited in that
        // row. The wait below is then satisfied as soon as the match is known.
        server.isFrozen = isLoading;
        Server queue(transport,
                     {.application = game::NetworkSettings().MatchMakingApplication, .port = 0, .maxConnections = 9});
        core::Lifetime lifetime;
        int32_t asked = 0;
        queue.Connected.Subscribe(lifetime, [&, answer = answer](const std::shared_ptr<Session>& session) {
            // The handler is stored in the session. A shared pointer to the session inside it
            // would keep the session alive by itself.
            const std::weak_ptr<Session> caller = session;
            session->AddMessageHandler<PlayerReconnectMessageC2S>(
                lifetime, [&, caller, answer](const PlayerReconnectMessageC2S& message) {
                    asked = message.RoomId;
                    caller.lock()->SendReliableMessageOrdered(PlayerReconnectMessageS2C{.GameState = answer});
                });
        });
        Guest guest(transport, server.Port());
        guest.settings.ReconnectAttempts = 2; // has no effect while the queue reports that the match is running
        guest.creator.SetQueue({"127.0.0.1", queue.Port()});
        bool isSynced = false;
        guest.creator.WorldSynced.Subscribe(lifetime, [&] { isSynced = true; });
        const auto run = [&] { scheduler.Advance(0.001f); };
        ASSERT_TRUE(RunUntil(run, [&] { return server.isFrozen ? guest.creator.HasMatch() : isSynced; }));
        guest.link.Unplug();
        // `asked` becomes `RoomId`, which isn't zero, as soon as the queue receives the question.
        ASSERT_TRUE(RunUntil(run, [&] { return asked != 0; }));
        if (leaves) {
            // Leaves after the question has arrived at the queue, but before the answer can take
            // effect. The late answer must then neither end the match nor show a message.
            guest.connection.Exit();
        }
        // Where giving up isn't expected, `RunUntil` has to use its whole waiting time to show
        // that it doesn't happen.
        EXPECT_EQ(RunUntil(run, [&] { return guest.isGivenUp; }), isGivenUp);
        EXPECT_EQ(guest.connection.IsMatchOver(), isOver);
        EXPECT_EQ(asked, RoomId);
        // Silence proves neither that the match goes on nor that it has ended. The decision is
        // left to the player, whose exit counts as the end of the match unless the first state is
        // still outstanding.
        if (answer == GameRoomState::Silent) {
            guest.connection.Exit();
            EXPECT_NE(guest.connection.IsMatchOver(), isLoading)
                << "players who don't want to wait get their reward now, or keep their place if it isn't known yet";
            EXPECT_FALSE(guest.connection.IsMatchSilent()) << "the next call of Exit would end the match again";
        }
    }
}

// With 3 configured attempts, two are made before the player is told. A later attempt by hand must
// still work.
TEST(OnlineMatch, GivesUpAfterOneAttemptFewerThanConfiguredIfTheQueueIsSilentToo) {
    core::Scheduler scheduler;
    Transport transport(scheduler);
    std::mt19937 random;
    GarblingServer server(transport, random, false);
    Guest guest(transport, server.Port());
    guest.settings.ReconnectAttempts = 3;
    const auto run = [&] { scheduler.Advance(0.001f); };
    ASSERT_TRUE(RunUntil(run, [&] { return guest.creator.HasMatch(); }));
    // The queue's address is the player's own link to the match, so unplugging that link silences
    // both at once.
    guest.creator.SetQueue({"127.0.0.1", guest.link.Port()});
    guest.link.Unplug();
    EXPECT_TRUE(RunUntil(run, [&] { return guest.connection.IsServerSilent(); }));
    // Set to debug level so that the expected message reaches the capture, and set back below so
    // that later tests log as usual.
    core::Logger::SetLevel(core::LogLevel::Debug);
    LogCapture log;
    EXPECT_TRUE(RunUntil(run, [&] { return guest.isGivenUp; }));
    core::Logger::SetLevel(core::LogLevel::Info);
    EXPECT_THAT(log.Take(), testing::Contains(testing::HasSubstr("Reconnect failed")));
    EXPECT_FALSE(guest.connection.IsMatchOver());
    // Every failed attempt is reported as a loss too: 1 for the original connection and 2 for the
    // attempts make 3.
    EXPECT_EQ(guest.losses, 3) << "the lost connection and two attempts";
    guest.link.PlugIn();
    // Having given up must not block the controller for good: once the link works, the player can
    // connect again.
    guest.connection.TryReconnect();
    EXPECT_TRUE(RunUntil(run, [&] { return guest.creator.IsConnected(); }));
}

/// A way in which the server refuses players as soon as they try to join.
struct Refused {
    const char* name;
    std::optional<MorvanthNetworkErrors> code; // nullopt: the connection just closes
    int calls;                                 // attempts before the player is told about the problem
};

// Refuses every request to join in the way that the row describes, and counts the requests.
// Problems that may pass are worth five calls, whereas a missing match or a wrong version stays as
// it is, so one call is enough.
TEST(OnlineMatch, RetriesOnlyAfterTemporaryErrors) {
    const Refused rows[] = {{"the connection closes", {}, 5},
                            {"an error on the server", MorvanthNetworkErrors::IllegalServerState, 5},
                            {"the match is gone", MorvanthNetworkErrors::RoomNotFound, 1},
                            {"another version", MorvanthNetworkErrors::InvalidProtocolError, 1}};
    for (const Refused& row : rows) {
        SCOPED_TRACE(row.name);
        core::Scheduler scheduler;
        Transport transport(scheduler);
        Server server(transport,
                      {.application = game::NetworkSettings().GameApplication, .port = 0, .maxConnections = 9});
        int calls = 0;
        core::Lifetime lifetime;
        server.Connected.Subscribe(lifetime, [&](const std::shared_ptr<Session>& session) {
            const std::weak_ptr<Session> caller = session;
            session->AddMessageHandler<JoinMatchDtoC2S>(lifetime, [&, caller](const JoinMatchDtoC2S&) {
                ++calls;
                if (row.code) {
                    caller.lock()->SendReliableMessageOrdered(ErrorDtoS2C{*row.code, "No"});
                } else {
                    caller.lock()->GetConnection().Close("No");
                }
            });
        });
        Guest guest(transport, server.Port());
        const auto run = [&] { scheduler.Advance(0.001f); };
        // Has to come first, since the number of calls is final only when the player has given up.
        EXPECT_TRUE(RunUntil(run, [&] { return guest.isGivenUp; }));
        EXPECT_EQ(calls, row.calls);
    }
}

/// A player who asks a queue for a match, and a server whose match refuses everybody, unless `isOpen` is set.
class Seeker final : private match::INetworkStarter, private ILocalPlayerIdentity {
public:
    /// `formerQueue` is the address of the queue that found the match in which the program was killed. Empty if there
    /// was no such match.
    explicit Seeker(const std::string& formerQueue = "", bool isPluggedIn = true, bool isQueuePluggedIn = true) {
        // The links must be cut before `Search` at the end of the constructor, or the first
        // attempt could still get through.
        if (!isPluggedIn) {
            link.Unplug();
        }
        if (!isQueuePluggedIn) {
            queueLine.Unplug();
        }
        // A stored ticket is how the search learns of a former match, so it also has to exist
        // before the search starts. It names the ports of the two links and not those of the
        // servers, so that rejoining can be interrupted as well.
        if (!formerQueue.empty()) {
            _ticket.Set({formerQueue, queueLine.Port(), formerQueue, link.Port(), RoomId, "It is me"});
        }
        _queue.Connected.Subscribe(_lifetime, [this](const std::shared_ptr<Session>& session) {
            const std::weak_ptr<Session> caller = session;
            session->AddMessageHandler<FindMatchDtoC2S>(_lifetime, [this, caller](const FindMatchDtoC2S&) {
                ++asked;
                // Keeps the session, so that tests can later send an error over it or close it, as
                // a real queue might while the player is joining.
                queue = caller.lock();
                // Sends the player to the link in front of the match server. Unplugging `link`
                // makes the found match unreachable while the queue still answers.
                queue->SendReliableMessageOrdered(MatchFoundDtoS2C{"127.0.0.1", link.Port(), RoomId});
            });
            session->AddMessageHandler<PlayerReconnectMessageC2S>(
                _lifetime, [this, caller](const PlayerReconnectMessageC2S&) {
                    caller.lock()->SendReliableMessageOrdered(PlayerReconnectMessageS2C{.GameState = matchState});
                });
        });
        _match.Connected.Subscribe(_lifetime, [this](const std::shared_ptr<Session>& session) {
            const std::weak_ptr<Session> caller = session;
            session->AddMessageHandler<ProofDtoA2A>(_lifetime, [this](const auto& message) { shown = *message.Proof; });
            session->AddMessageHandler<JoinMatchDtoC2S>(_lifetime, [this, caller](const JoinMatchDtoC2S&) {
                isHeard = true;
                if (isOpen) {
                    // Sends a list with one player and leaves the handler, so that no refusal
                    // follows.
                    return caller.lock()->SendReliableMessageOrdered(
                        MatchInfoDtoS2C{.Players = std::vector{std::make_shared<PlayerInfoDto>()}});
                }
                // If the queue hasn't been asked yet, the player can only have come with the
                // ticket, and is told that the old match is gone. After a request to the queue,
                // the error is a temporary one, which leads to another search.
                caller.lock()->SendReliableMessageOrdered(
                    asked == 0
                        ? ErrorDtoS2C{MorvanthNetworkErrors::RoomNotFound, "You have no slot in this match"}
                        : ErrorDtoS2C{MorvanthNetworkErrors::IllegalServerState, "No more players are expected"});
            });
        });
        search.Failed.Subscribe(_lifetime, [this](const SearchFailure& answer) { failure = answer; });
        Search();
    }

    // The parameter changes only the name of the queue. The port stays that of `queueLine`, so
    // different names can lead to the same queue.
    void Search(const std::string& server = "127.0.0.1") {
        search.Start({.Address = server, .Port = queueLine.Port()});
    }
    // The ticket counts as a place in a match as long as it contains a proof.
    bool HasPlace() { return !_ticket.Get().Proof.empty(); }
    bool IsLoading() const { return _creator.IsConnected() && _creator.HasMatch(); }

    template <class F>
    bool Until(F condition) {
        return RunUntil([this] { _scheduler.Advance(0.001f); }, condition);
    }

private:
    players::PlayerInfo Info() const override { return {.Name = "Ada"}; }
    // Never calls the function that reports a loaded match, so an accepted player remains loading.
    // `IsLoading` and the test of loading matches depend on this.
    void SwitchForNetwork(const players::MatchInfo&, std::function<void()>) override {}
    void StartMatch() override {}

    core::Scheduler _scheduler;
    Transport _transport{_scheduler};
    game::NetworkSettings _settings;
    Server _queue{_transport, {.application = _settings.MatchMakingApplication, .port = 0, .maxConnections = 9}};
    Server _match{_transport, {.application = _settings.GameApplication, .port = 0, .maxConnections = 9}};
    GameNetworkService _service{_transport, _settings};
    MatchMakingNetworkService _asking{_transport, _settings};
    storage::MemoryDataService _store;
    StoredTicket _ticket{_store, ReconnectTicket::StoreKey};
    NetworkGameCreator _creator{_service, *this, *this, nullptr, &_ticket};
    MatchStatusQuery _statusQuery{_transport, _settings};
    ReconnectionController _connection{_creator, _settings, nullptr, _statusQuery};

public:
    // The public members below use the private ones above, and members are initialised in the
    // order of declaration. The links, for example, need the ports of servers that already exist.
    MatchSearch search{_asking, _creator, _connection};
    LossyLink link{_match.Port(), {}};
    LossyLink queueLine{_queue.Port(), {}};
    GameRoomState matchState = GameRoomState::Ended; // what the queue says about the match of the ticket
    int asked = 0;
    std::shared_ptr<Session> queue; // the session over which the queue received the latest request
    bool isOpen = false;
    bool isHeard = false;
    std::string shown; // the proof of identity that the player has sent
    std::optional<SearchFailure> failure;

private:
    core::Lifetime _lifetime;
};

// Lets 3.5 seconds of real time pass. The tests rely on an unanswered connection attempt having
// ended by then.
static void PassLongerThanACall(Seeker& seeker) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::milliseconds(3500);
    seeker.Until([&] { return std::chrono::steady_clock::now() > end; });
}

// The queue offers the same refusing match again and again. After the third refusal the search
// reports the last error, along with the port of the match that caused it.
TEST(MatchSearch, AsksForAnotherMatchIfRefused) {
    Seeker seeker;
    ASSERT_TRUE(seeker.Until([&] { return seeker.failure.has_value(); }));
    EXPECT_EQ(seeker.asked, 3);
    EXPECT_EQ(seeker.failure->Kind, MorvanthNetworkErrors::IllegalServerState);
    EXPECT_EQ(seeker.failure->Reason, "No more players are expected");
    EXPECT_EQ(seeker.failure->MatchPort, seeker.link.Port());
}

// The proof from the ticket must not be shown to a match of a different queue. Names for the same
// machine count as equal, and if the names differ, a queue that says the match is running is
// accepted as the right one. An unknown name together with an ended match is not.
TEST(MatchSearch, FirstTriesToRejoinAfterACrashIfTheQueueIsTheSame) {
    struct Row {
        const char* formerQueue;
        const char* queue;
        GameRoomState matchState;
        bool isSame;
    };
    constexpr Row Rows[] = {{"127.0.0.1", "127.0.0.1", GameRoomState::Ended, true},
                            {"127.0.0.1", "localhost", GameRoomState::Ended, true},
                            {"other name", "127.0.0.1", GameRoomState::InGame, true},
                            {"elsewhere", "127.0.0.1", GameRoomState::Ended, false}};
    for (const auto& [formerQueue, queue, matchState, isSame] : Rows) {
        SCOPED_TRACE(formerQueue);
        Seeker seeker(formerQueue);
        seeker.matchState = matchState;
        // The constructor has already started a search at 127.0.0.1. This one uses the queue of
        // the row instead.
        seeker.Search(queue);
        // In all rows the search ends up at the queue: either the old match has refused the
        // player, or it was skipped. What differs is whether the proof was sent before that.
        ASSERT_TRUE(seeker.Until([&] { return seeker.asked == 1; })) << "the old match no longer exists";
        EXPECT_EQ(seeker.shown, isSame ? "It is me" : "");
    }
}

// The queue can be reached but has no news of the match. For about seven seconds the player must
// neither give up the ticket nor ask for another match, and must rejoin once the match answers.
TEST(MatchSearch, WaitsForASilentMatch) {
    Seeker seeker("127.0.0.1", false);
    seeker.matchState = GameRoomState::Silent;
    PassLongerThanACall(seeker);
    PassLongerThanACall(seeker);
    EXPECT_TRUE(seeker.search.IsMatchSilent());
    EXPECT_TRUE(seeker.HasPlace());
    seeker.link.PlugIn();
    ASSERT_TRUE(seeker.Until([&] { return !seeker.shown.empty(); }));
    EXPECT_EQ(seeker.asked, 0);
}

TEST(MatchSearch, KeepsTheReconnectTicketIfThePlayersOwnNetworkIsDown) {
    // Neither the match nor the queue can be reached, which says nothing about the match. The
    // ticket has to survive this and be used when both lines are back.
    Seeker offline("127.0.0.1", false, false);
    PassLongerThanACall(offline);
    offline.link.PlugIn();
    offline.queueLine.PlugIn();
    ASSERT_TRUE(offline.Until([&] { return offline.asked == 1; }));
    EXPECT_EQ(offline.shown, "It is me") << "only the player's own network was down";

    // Here only the match is unreachable, and the queue reports that it has ended. The ticket is
    // then worthless and must be deleted.
    Seeker seeker("127.0.0.1", false);
    ASSERT_TRUE(seeker.Until([&] { return seeker.asked == 1; }));
    EXPECT_FALSE(seeker.HasPlace());
    // Without a ticket, the next search goes straight to the queue. A renewed attempt to reach the
    // old match would take longer than the two seconds allowed.
    const auto start = std::chrono::steady_clock::now();
    seeker.Search();
    ASSERT_TRUE(seeker.Until([&] { return seeker.asked == 2; }));
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(2)) << "later searches aren't delayed";
}

// The link is cut, so the player is still trying to reach the found match when the queue withdraws
// it. The search must not wait for that attempt to fail.
TEST(MatchSearch, AsksForAnotherMatchIfTheFoundMatchIsGone) {
    Seeker seeker;
    seeker.link.Unplug();
    ASSERT_TRUE(seeker.Until([&] { return seeker.asked == 1; }));
    seeker.queue->SendReliableMessageOrdered(
        ErrorDtoS2C{MorvanthNetworkErrors::IllegalServerState, "The match no longer exists"});
    EXPECT_TRUE(seeker.Until([&] { return seeker.asked == 2; }));
}

TEST(MatchSearch, LeavesLoadingMatchesToTheReconnectionController) {
    Seeker seeker;
    seeker.isOpen = true;
    ASSERT_TRUE(seeker.Until([&] { return seeker.IsLoading(); }));
    seeker.queue->SendReliableMessageOrdered(
        ErrorDtoS2C{MorvanthNetworkErrors::IllegalServerState, "The match no longer exists"});
    // Waits until the player has closed the line to the queue, which shows that the error has been
    // handled and not just sent.
    ASSERT_TRUE(seeker.Until([&] { return !seeker.queue->GetConnection().IsOpen(); }));
    EXPECT_TRUE(seeker.IsLoading()) << "otherwise nobody would notice that the connection is lost";
}

// The queue disappears while the found match is unreachable. The search has to open a new session
// and repeat its request.
TEST(MatchSearch, AsksAgainAfterTheQueueRestarts) {
    Seeker seeker;
    seeker.link.Unplug();
    ASSERT_TRUE(seeker.Until([&] { return seeker.asked == 1; }));
    seeker.queue->GetConnection().Close("The server is shutting down");
    EXPECT_TRUE(seeker.Until([&] { return seeker.asked == 2; }));
}

// A failed call alone isn't a reason to look for another match. The queue still holds the place,
// so the player keeps calling the same match, and the number of requests stays at 1.
TEST(MatchSearch, RetriesAfterAFailedConnectionAttempt) {
    Seeker seeker;
    seeker.link.Unplug();
    ASSERT_TRUE(seeker.Until([&] { return seeker.asked == 1; }));
    PassLongerThanACall(seeker);
    EXPECT_TRUE(seeker.search.IsMatchSilent());
    seeker.link.PlugIn();
    EXPECT_TRUE(seeker.Until([&] { return seeker.isHeard; }));
    EXPECT_EQ(seeker.asked, 1);
    EXPECT_FALSE(seeker.failure);
}

} // namespace
