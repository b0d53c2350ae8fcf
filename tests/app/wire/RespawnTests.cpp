/*
 * Kills players on the server again and again, and checks what the player's own game makes of the
 * respawn: displayed places, leftover shots, the chosen weapon and the view. For the places,
 * server positions are collected in each step and displayed bodies are checked against them in
 * each frame, but only while both sides have counted the same number of respawns. The other tests
 * set the health to zero, wait until the player is alive again, and then compare the two sides.
 */
#include "app/wire/ConnectedGame.h"
#include "battle/players/BodyView.h"
#include "bots/AiController.h"
#include "core/math/Angles.h"
#include "players/signals/PlayerSignalBus.h"
#include "weapons/WeaponSignals.h"

#include <gtest/gtest.h>

namespace app {

namespace {

/// An online match over a bad network in which everyone keeps dying. The others respawn high up in the air, and fall.
/// Compares where the game shows the players with where they have been on the server.
class MatchOfFalls final : public ConnectedGame {
public:
    MatchOfFalls() : ConnectedGame({.loss = 0.02, .delaySeconds = 0.05, .jitterSeconds = 0.015}, true, 1 / 30.0) {
        using players::PlayerRespawnSignal;
        Server().Get<bots::IAiController>().SetLocalIsEnabled(false);
        // The server's signal starts a new life, while the client's only counts it as shown. Until
        // the second one arrives the counts differ, and Compare skips the player.
        Server().Get<players::IPlayerBusSubscriber>().Subscribe<PlayerRespawnSignal>(
            _subscription, [this](const PlayerRespawnSignal& signal) { BeginLife(signal.PlayerId); });
        Client().Get<players::IPlayerBusSubscriber>().Subscribe<PlayerRespawnSignal>(
            _subscription, [this](const PlayerRespawnSignal& signal) { ++_lives[signal.PlayerId.Value].shown; });
        onStep = [this] { Step(); };
        onFrame = [this] { Compare(); };
    }

    int respawns = 0;
    int comparisons = 0;
    float farthest = 0;    // metres from a displayed player to the nearest place where they have been in this life
    float highestRise = 0; // metres by which a displayed player has risen during a fall

private:
    struct Lives {
        int begun = 0;                     // on the server
        int shown = 0;                     // respawns in the game, which come later
        // Gets one entry per server step, so its size is also the age of the life in steps.
        std::vector<core::Vector3> places; // on the server, since the last respawn there
        float lowest = 0;                  // height of the displayed player since then
    };

    void BeginLife(core::EntityId player) {
        const core::Vector3 height(0, player == self ? 0 : 15, 0);
        const core::Vector3 place = There<physics::PhysTransform>(player).Position() + height;
        Server().Get<players::IPlayersSpawner>().PlacePlayerToPosition(player, place, core::Quaternion::getIdentity());
        Lives& lives = _lives[player.Value];
        // The old counts are read before the assignment replaces them, and places becomes empty
        // because it is left out. Without carrying shown over, the two counts would not meet
        // again.
        lives = {.begun = lives.begun + 1, .shown = lives.shown, .lowest = place.y()};
        ++respawns;
    }

    void Step() {
        constexpr size_t StepsPerLife = 120; // enough to land
        constexpr float RespawnSeconds = 0.3f;
        for (const core::EntityId player : Server().Players()) {
            auto& character = There<players::Character>(player);
            // Only ever shortens the delay: 5 s becomes 0.3 s, but 0.1 s stays as it is.
            character.RespawnDelay = std::min(character.RespawnDelay, RespawnSeconds);
            auto& places = _lives[player.Value].places;
            places.push_back(There<physics::PhysTransform>(player).Position());
            // The list stays longer than 120 until BeginLife empties it, so the check for being
            // alive keeps a dead player from being killed again in each step.
            if (players::IsAlive(character) && places.size() > StepsPerLife) {
                Server().Get<players::ICharacterController>().SetHealth(player, 0);
            }
        }
    }

    void Compare() {
        for (auto& [id, lives] : _lives) {
            // With begun at 5 and shown at 4, the screen still shows the fourth life while places
            // already belongs to the fifth, so a comparison would mean nothing.
            const bool isSameLife = lives.begun > 0 && lives.begun == lives.shown && !lives.places.empty();
            if (!isSameLife || players::IsDead(Here<players::Character>(id))) {
                continue;
            }
            ++comparisons;
            const core::Vector3 shown = Here<battle::BodyView>(id).BodyObject->Position();
            const auto distance = [&](const core::Vector3& place) { return place.distance(shown); };
            // Takes the nearest place of the whole life, not the latest one. Lagging behind on the
            // right path therefore costs nothing, but leaving the path does.
            farthest = std::max(farthest, distance(*std::ranges::min_element(lives.places, {}, distance)));
            // Updated before the rise is taken, so the rise can't be negative. Heights of 10, 8
            // and 8.2 m give rises of 0, 0 and 0.2 m.
            lives.lowest = std::min(lives.lowest, shown.y());
            highestRise = std::max(highestRise, shown.y() - lives.lowest);
        }
    }

    std::map<int32_t, Lives> _lives; // by player
    core::Lifetime _subscription;
};

} // namespace

TEST(Wire, PlayersAppearOnlyWhereTheyHaveBeenSinceTheirRespawn) {
    MatchOfFalls match;
    match.Play(12);
    std::printf("%d respawns: shown up to %.2f m away from the server's places, and up to %.2f m higher after a fall\n",
                match.respawns, match.farthest, match.highestRise);
    EXPECT_GT(match.respawns, 10);
    // Keeps the test from passing without having looked. Twelve seconds are about 360 frames, so
    // 1000 comparisons need at least three players.
    EXPECT_GT(match.comparisons, 1000);
    EXPECT_LT(match.farthest, 0.5f);
    EXPECT_LT(match.highestRise, 0.3f);
}

TEST(Wire, ShotsFromThePreviousLifeAreNotFiredAfterARespawn) {
    constexpr int Lives = 30; // in some of them, the player shoots in the very frame in which they die
    ConnectedGame match({.delaySeconds = 0.075}, true, 1.003 / 60);
    match.Server().Get<bots::IAiController>().SetLocalIsEnabled(false);
    auto& character = match.There<players::Character>(match.self);
    const auto isAlive = [&] { return players::IsAlive(character); };
    int shots = 0; // on the server
    core::Lifetime lifetime;
    match.Server().Get<players::IPlayerBusSubscriber>().Subscribe<weapons::WeaponAttackSignal>(
        lifetime, [&](const weapons::WeaponAttackSignal& signal) { shots += signal.PlayerId == match.self; });
    match.game.Host().Input().CaptureMouse(true);
    match.Play(1);
    for (int life = 0; life < Lives; ++life) {
        const int before = shots;
        match.game.Host().Input().SetKey(platform::Key::MouseLeft, true);
        // The time grows from 0.30 s to 0.59 s over the lives, so death falls at different moments
        // between two shots.
        match.Play(0.3 + 0.01 * life);
        EXPECT_GT(shots, before);
        match.Server().Get<players::ICharacterController>().SetHealth(match.self, 0);
        // The button stays down after the death, because the player's game hears of it 75 ms late
        // and may still shoot until then.
        match.Play(0.3);
        match.game.Host().Input().SetKey(platform::Key::MouseLeft, false);
        character.RespawnDelay = 0.1f;
        ASSERT_TRUE(match.Until(isAlive));
        // The button was released before the respawn, so a shot counted from here on could only
        // stem from input of the previous life.
        const int fired = shots;
        match.Play(0.8);
        EXPECT_EQ(shots, fired) << "life " << life;
    }
}

TEST(Wire, PlayersDrawTheWeaponThatTheyChoseRightAfterARespawn) {
    ConnectedGame match({.delaySeconds = 0.075}, true, 1.003 / 60);
    match.Server().Get<bots::IAiController>().SetLocalIsEnabled(false);
    platform::Input& keys = match.game.Host().Input();
    keys.CaptureMouse(true);
    const auto isAlive = [&] { return players::IsAlive(match.Here<players::Character>(match.self)); };
    const auto& hands = match.Here<weapons::Weapon>(match.self);
    // Counted from the moment when the player's own game, not the server, shows them alive.
    for (const int frames : {0, 1, 4}) { // since the respawn
        SCOPED_TRACE(frames);
        match.Play(1);
        match.Server().Get<players::ICharacterController>().SetHealth(match.self, 0);
        match.Play(0.5);
        match.There<players::Character>(match.self).RespawnDelay = 0.1f;
        ASSERT_TRUE(match.Until(isAlive));
        for (int frame = 0; frame < frames; ++frame) {
            match.Frame();
        }
        keys.SetKey(platform::Key::Digit2, true);
        match.Play(0.5); // enough to put away the other weapon
        keys.SetKey(platform::Key::Digit2, false);
        ASSERT_TRUE(hands.WeaponInstance);
        // Keeps the instance itself, so that the last check also notices if the weapon is swapped
        // for another instance once the server has answered.
        const auto drawn = hands.WeaponInstance;
        EXPECT_EQ(drawn->TargetInstanceId, match.There<weapons::Weapon>(match.self).NextWeaponId);
        match.Play(1);
        EXPECT_EQ(hands.WeaponInstance, drawn);
    }
}

TEST(Wire, PlayersLookAheadFromTheirSpawnPointAfterARespawn) {
    for (const bool isPredicted : {true, false}) {
        ConnectedGame match({.delaySeconds = 0.05}, isPredicted, 1.003 / 60);
        match.Server().Get<bots::IAiController>().SetLocalIsEnabled(false);
        const auto& here = match.Here<players::Body>(match.self).Look;
        const auto& there = match.There<players::Body>(match.self).Look;
        const auto isAlive = [&] { return players::IsAlive(match.Here<players::Character>(match.self)); };
        match.Play(0.5);
        // Turns the view well away from level first. Otherwise a view that the respawn had reset
        // would look like one that had not moved.
        match.Client().Get<players::IPlayerInputHandler>().SetLookInput(match.self, {130, -60},
                                                                        static_cast<float>(match.frameSeconds));
        match.Play(0.5);
        ASSERT_LT(here.y, -50);
        float spawnYaw = 0;
        core::Lifetime subscription;
        match.Server().Get<players::IPlayerBusSubscriber>().Subscribe<players::PlayerRespawnSignal>(
            subscription, [&](const auto&) { spawnYaw = there.x; });
        match.Server().Get<players::ICharacterController>().SetHealth(match.self, 0);
        match.Play(0.5);
        ASSERT_TRUE(match.Until(isAlive));
        match.Play(1);
        for (const core::Vector2 look : {here, there}) {
            EXPECT_NEAR(look.y, 0, 1) << isPredicted;
            EXPECT_NEAR(core::DeltaAngle(look.x, spawnYaw), 0, 1) << isPredicted;
        }
    }
}

} // namespace app
