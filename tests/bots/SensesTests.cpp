/*
 * Checks what bots see, hear and remember, and whom they target. Watch puts the bot and an enemy
 * 36 metres apart, beyond the bot's sight, and clears its memory, so a test starts with nothing
 * known. A test then moves the enemy or fires a signal, plays on until the senses and the target
 * are up to date, and reads the bot's memory. Forget separates cases that share one match.
 */
#include "bots/BotMatch.h"
#include "core/math/QuaternionUtility.h"
#include "players/auras/CharacterAuras.h"
#include "players/auras/IAuraApplicator.h"
#include "players/bodies/Body.h"
#include "players/input/PlayerInput.h"
#include "players/signals/PlayerSignalBus.h"
#include "weapons/WeaponSignals.h"

namespace bots {

namespace {

/// The bot is in the open yard and looks along the x axis.
struct Watch : BotMatch {
    explicit Watch(const AiProperties& properties = {}) : BotMatch(properties, true) {
        Put(bot, {-18, 0, -33});
        Put(enemy, {18, 0, -33});
        Play(0.5f);
        Forget();
    }

    void Put(core::EntityId player, const core::Vector3& feet) {
        Get<players::IPlayersSpawner>().PlacePlayerToPosition(player, feet,
                                                              core::QuaternionUtility::RotationAxisDeg({0, 1, 0}, 90));
    }
    // Overwrites the contents of the memory and keeps the object that the bot points to.
    void Forget() { *Ai().SensoryMemory = {}; }
    // The tests read through this pointer, so after Forget the match has to play on until there is
    // a record again.
    const MemoryRecord* Known(core::EntityId player) { return Ai().SensoryMemory->SensedPlayers.Find(player); }
    core::EntityId Target() { return Ai().SensoryMemory->CurrentEnemyTarget; }
    // Sends just the signal of an attack, with no input to the player and no use of its weapon.
    void Shoot(core::EntityId player) {
        Get<players::IPlayerBus>().Fire(weapons::WeaponAttackSignal{.PlayerId = player});
    }
};

constexpr float Round = 6 * BotMatch::Frame; // seconds; long enough for every bot to update its senses

} // namespace

TEST(BotSenses, SeePlayersWhoAreInViewOrMovingNearbyOrVeryClose) {
    struct Row {
        const char* what;
        core::Vector3 offset; // relative to the bot, which looks along the x axis
        bool isMoving;
        bool isSeen;
    };
    Watch match;
    const core::Vector3 feet = match.Of<physics::PhysTransform>(match.bot).Position();
    // Several limits are tried from both sides: 19 metres ahead is seen and 21 is not, 1.9 behind
    // is seen and 2.1 is not. The last row is 19.7 metres away and 24 degrees off the axis, near
    // and central enough by the other rows, so only the wall can hide it.
    for (const Row& row :
         {Row{"ahead", {19, 0, 0}, false, true}, Row{"too far ahead", {21, 0, 0}, false, false},
          Row{"to the side, in view", {5, 0, 3}, false, true}, Row{"to the side", {3, 0, 5}, false, false},
          Row{"to the side, moving", {3, 0, 5}, true, true}, Row{"moving, but far", {-4, 0, 8}, true, false},
          Row{"right behind", {-1.9f, 0, 0}, false, true}, Row{"behind", {-2.1f, 0, 0}, false, false},
          Row{"behind a wall", {18, 0, 8}, false, false}}) {
        match.Put(match.enemy, feet + row.offset);
        match.Play(0.5f);
        // Drops what the bot sensed while the enemy was being moved and came to rest, or an
        // earlier row could decide this one.
        match.Forget();
        for (float passed = 0; passed < Round; passed += match.Frame) {
            if (row.isMoving) {
                // Given in each frame, so that the enemy is moving whenever the bot's turn to
                // sense comes within the Round.
                match.Get<players::IPlayerInputHandler>().SetMoveInput(match.enemy, {0.4f, 0}, match.Frame);
            }
            match.Play(match.Frame);
        }
        EXPECT_EQ(match.Known(match.enemy)->IsVisible, row.isSeen) << row.what;
        // The target is chosen from what was sensed, hence a second Round. A default EntityId
        // means no target.
        match.Play(Round);
        EXPECT_EQ(match.Target(), row.isSeen ? match.enemy : core::EntityId()) << row.what;
    }
}

TEST(BotSenses, HearShotsNearbyButNotThroughWalls) {
    Watch match;
    const core::Vector3 feet = match.Of<physics::PhysTransform>(match.bot).Position();
    // At {0, 0, 5} the enemy stands still, 90 degrees off the bot's line of sight, so only the
    // shot can bring it into memory.
    const auto isHeard = [&](const core::Vector3& offset) {
        match.Put(match.enemy, feet + offset);
        match.Play(0.5f);
        match.Forget();
        match.Shoot(match.enemy);
        match.Shoot(match.bot); // must not drown out the enemy's shot
        match.Play(Round);
        return match.Known(match.enemy)->TimeLastSensed != MemoryRecord::Never;
    };
    for (int turn = 0; turn < 5; ++turn) {
        EXPECT_TRUE(isHeard({0, 0, 5})) << "regardless of whose turn it is";
        // One extra frame shifts the next shot against the rhythm in which bots update their
        // senses.
        match.Play(match.Frame);
    }
    EXPECT_FALSE(isHeard({6, 0, 14})); // in the lane behind the wall
    // The same shot from five metres was heard before, and now lies outside the hearing distance.
    match.Ai().CurrentProperties.HearingDistance = 4;
    EXPECT_FALSE(isHeard({0, 0, 5}));
}

TEST(BotSenses, RememberPlayersForAWhileAfterLosingSightOfThem) {
    Watch match;
    match.Put(match.enemy, {-10, 0, -33});
    match.Play(1);
    ASSERT_EQ(match.Target(), match.enemy);
    // This is about 29 metres from the bot and out of its sight. The memory has to keep the place
    // where the enemy was last seen, x = -10, and not follow it here.
    match.Put(match.enemy, {0, 0, -10});
    match.Play(4);
    const auto& memories = match.Get<ISensoryMemoryController>();
    const SensoryMemory& memory = *match.Ai().SensoryMemory;
    EXPECT_EQ(match.Target(), match.enemy);
    EXPECT_FALSE(memories.IsOpponentVisible(memory, match.enemy));
    EXPECT_NEAR(memories.GetTimeOpponentHasBeenOutOfView(memory, match.enemy), 4, 0.2f);
    EXPECT_NEAR(memories.TryGetLastRecordedPositionOfOpponent(memory, match.enemy)->x(), -10, 0.1f);
    // Now 5.5 seconds out of view. With the check at 4 seconds, this brackets how long a player is
    // remembered.
    match.Play(1.5f);
    EXPECT_TRUE(match.Target().IsNull());
}

TEST(BotSenses, ForgetInvisiblePlayersAndThoseWhoLeft) {
    Watch match;
    const auto isTarget = [&] {
        match.Play(2 * Round);
        return !match.Target().IsNull();
    };
    match.Put(match.enemy, {-10, 0, -33});
    ASSERT_TRUE(isTarget());
    match.Get<players::IAuraApplicator>().Apply<players::InvisibleForBotsAura>(match.enemy);
    EXPECT_FALSE(isTarget());
    match.Get<players::IAuraApplicator>().Remove<players::InvisibleForBotsAura>(match.enemy);
    EXPECT_TRUE(isTarget());
    match.Get<players::IPlayersManager>().Disable(match.enemy);
    // Nothing is played after Disable, so the call itself has to clear the record and the target.
    EXPECT_EQ(match.Known(match.enemy)->TimeLastSensed, MemoryRecord::Never);
    EXPECT_TRUE(match.Target().IsNull());
    match.Get<players::IPlayersManager>().Remove(match.enemy);
    EXPECT_FALSE(isTarget());
}

TEST(BotSenses, TargetTheNearestEnemyButPreferPeople) {
    Watch match;
    const core::EntityId other = match.Join(3, players::EPlayerType::Bot, players::EPlayerTeam::Alpha, {-8, 0, -33});
    // Only two metres from the bot and nearer than anyone else, so a choice that ignored teams
    // would show.
    match.Join(4, players::EPlayerType::Bot, players::EPlayerTeam::Bravo, {-16, 0, -33}); // a friend
    const auto targetWithPersonAt = [&](float x) {
        match.Put(match.enemy, {x, 0, -31});
        match.Play(0.5f);
        return match.Target();
    };
    EXPECT_EQ(targetWithPersonAt(0), match.enemy); // the person is 18 metres away, the other bot 10
    // At 22 metres against 10, the nearer bot wins over the person.
    EXPECT_EQ(targetWithPersonAt(4), other);
    match.Get<IPlayerPriority>().ForceSetPriority(other, 0);
    EXPECT_EQ(targetWithPersonAt(0), match.enemy);
}

TEST(BotSenses, ReactLaterToDistantEnemies) {
    Watch match;
    match.Put(match.enemy, {-8, 0, -33});
    match.Play(0.3f);
    const auto isReady = [&] {
        // The numbers are the basic time and the addition per metre: 0.5 + 10 * 0.05 makes 1
        // second. The checks come 0.3, 0.8 and 1.3 seconds after the enemy is placed, so only the
        // last is late enough.
        return match.Get<ISensoryMemoryController>().IsAimingTimeAfterSenseExpired(*match.Ai().SensoryMemory, 0.5f,
                                                                                   0.05f);
    };
    EXPECT_FALSE(isReady());
    match.Play(0.5f);
    EXPECT_FALSE(isReady()); // ten metres add half a second to the reaction time
    match.Play(0.5f);
    EXPECT_TRUE(isReady());
}

TEST(BotSenses, NoticeWhoeverHitsThemFromAnyDistance) {
    Watch match;
    match.Put(match.bot, {18, 0, -33});
    match.Put(match.enemy, {-17, 0, -33}); // far behind the bot
    // At 35 metres behind its back the bot cannot see the enemy, which leaves the damage signal as
    // the only clue.
    match.Play(0.5f);
    const auto isNoticedAfter = [&](inventory::EDamageType type, core::EntityId dealer) {
        match.Forget();
        match.Get<players::IPlayerBus>().Fire(players::PlayerDamageSignal{
            .TargetId = match.bot, .Damage = {.Dealer = dealer, .DamageType = type, .Amount = 1}});
        match.Play(2 * Round);
        return match.Target() == match.enemy;
    };
    EXPECT_FALSE(isNoticedAfter(inventory::EDamageType::Explosive, match.enemy)) << "it could come from anywhere";
    // Damage that the bot deals to itself must not lead it to the enemy.
    EXPECT_FALSE(isNoticedAfter(inventory::EDamageType::Ballistic, match.bot));
    EXPECT_TRUE(isNoticedAfter(inventory::EDamageType::Ballistic, match.enemy));
    // Invisibility counts for more than a hit: the same signal that worked just now must have no
    // effect.
    match.Get<players::IAuraApplicator>().Apply<players::InvisibleForBotsAura>(match.enemy);
    EXPECT_FALSE(isNoticedAfter(inventory::EDamageType::Ballistic, match.enemy));
}

TEST(BotSenses, BotsTurnToAShotBehindThemAfterAMoment) {
    Watch match({.RotationToTargetDelay = 0.3f});
    match.Put(match.bot, {0, 0, -33});
    match.Put(match.enemy, {-9, 0, -33});
    match.Follow(R"({"Repeat": [{"SubTree": "Eyes"}]})");
    match.Play(0.5f);
    match.Forget();
    match.Shoot(match.enemy);
    const auto yaw = [&] { return match.Of<players::Body>(match.bot).Look.x; };
    // A quarter of a second is still within the delay of 0.3, so the bot has to look along +x,
    // which is yaw 90. The enemy is towards -x, yaw 270.
    match.Play(0.25f);
    EXPECT_NEAR(yaw(), 90, 1);
    match.Play(1.75f);
    EXPECT_NEAR(yaw(), 270, 10);
}

} // namespace bots
