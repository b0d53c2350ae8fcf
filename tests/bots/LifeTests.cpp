/*
 * Checks when a bot's behaviour tree starts and stops: on spawning, death, changes of the settings
 * and the end of the match. LifeMatch gives the bot a tree that leaves a mark on the blackboard
 * when it starts, and the tests play short stretches of time around the half-second start delay to
 * see whether the mark appears. Two further tests cover the bot's damage multipliers and
 * replicated matches, where a bot gets a character but no AI.
 */
#include "bots/AiController.h"
#include "bots/BotMatch.h"
#include "bots/HeadlessMatch.h"
#include "core/time/HostClock.h"
#include "players/auras/Buffs.h"
#include "players/signals/PlayerSignalBus.h"

namespace bots {

namespace {

/// A match that detects whether the bot's tree has started.
struct LifeMatch : BotMatch {
    LifeMatch() {
        // The first node leaves the mark and the wait of 99 seconds keeps the sequence from coming
        // round again during a test. A new mark therefore means that the tree was started anew.
        Follow(R"({"Sequence": [{"SetFloatRandomComp": {"value": 1, "floatVariable": "$runs"}},
                                {"WaitRandom": {"waitTimeMin": 99, "waitTimeMax": 99}}]})");
        Play(Frame);
    }

    // Asking also clears the mark, so each answer covers only the time since the previous call.
    bool HasRunSinceLastAsked() {
        const bool hasRun = Variable<float>("runs") > 0;
        Ai().Blackboard->Set("runs", 0.0f);
        return hasRun;
    }
    IAiController& Controller() { return Get<IAiController>(); }
    void Die() {
        // The status changes before the signal is fired, so handlers of the signal already find a
        // dead character.
        Of<players::Character>(bot).Status = players::ECharacterStatus::Dead;
        auto& player = Of<players::Player>(bot);
        Get<players::IPlayerBus>().Fire(players::PlayerDeadSignal{player, player, {}});
    }
};

} // namespace

TEST(BotLife, AiRunsFromHalfASecondAfterSpawningUntilDeath) {
    LifeMatch match;
    EXPECT_TRUE(match.HasRunSinceLastAsked());
    // A target is set first so that the test can see death clear it.
    match.Ai().SensoryMemory->CurrentEnemyTarget = match.enemy;
    match.Die();
    // No time is played after Die, so the AI must stop while the signal is being handled.
    EXPECT_FALSE(match.Ai().IsEnabled);
    EXPECT_TRUE(match.Ai().SensoryMemory->CurrentEnemyTarget.IsNull());

    match.Get<players::IPlayersManager>().Enable(match.bot);
    // 0.4 seconds is still within the delay; the next 0.2 bring the total to 0.6, just past it.
    match.Play(0.4f);
    EXPECT_FALSE(match.HasRunSinceLastAsked());
    match.Play(0.2f);
    EXPECT_TRUE(match.HasRunSinceLastAsked());

    match.Get<players::IPlayersManager>().Enable(match.bot);
    // Death must cancel a start that is still pending. The full second played afterwards would be
    // ample for the tree to start.
    match.Die();
    match.Play(1);
    EXPECT_FALSE(match.HasRunSinceLastAsked()) << "the bot died before its tree had started";
}

TEST(BotLife, RepeatedRestartsStartTheTreeOnlyOnce) {
    LifeMatch match;
    match.Controller().StopAi(match.bot);
    match.Controller().StartAi(match.bot);
    match.Play(0.3f);
    match.Controller().StopAi(match.bot);
    match.Controller().StartAi(match.bot);
    // Called only to clear the mark left by the start in the constructor.
    match.HasRunSinceLastAsked();
    // Now 0.6 seconds have passed since the first StartAi but only 0.3 since the second. The first
    // start would have been due at 0.5, so this shows that StopAi cancelled it. The second is due
    // at 0.8 and is seen at 0.9.
    match.Play(0.3f);
    EXPECT_FALSE(match.HasRunSinceLastAsked());
    match.Play(0.3f);
    EXPECT_TRUE(match.HasRunSinceLastAsked());
}

TEST(BotLife, AiRunsOnlyIfItsGlobalAndLocalSettingsAreOnAndTheBotIsAlive) {
    LifeMatch match;
    // Plays longer than the start delay, so a start that the last change allowed has taken effect
    // before the flag is read.
    const auto isThinking = [&] {
        match.Play(0.6f);
        return match.Ai().IsEnabled;
    };
    match.Controller().SetLocalIsEnabled(false);
    EXPECT_FALSE(isThinking());
    match.Controller().SetGlobalSettingIsEnabled(false);
    match.Controller().SetLocalIsEnabled(true);
    EXPECT_FALSE(isThinking());
    match.Controller().SetGlobalSettingIsEnabled(true);
    EXPECT_TRUE(isThinking());

    // Switched off before the death, so that switching it on again is a real change made while the
    // bot is dead. Only Enable may then bring the AI back.
    match.Controller().SetLocalIsEnabled(false);
    match.Die();
    match.Controller().SetLocalIsEnabled(true);
    EXPECT_FALSE(isThinking());
    match.Get<players::IPlayersManager>().Enable(match.bot);
    EXPECT_TRUE(isThinking());
}

TEST(BotLife, AiStopsShortlyAfterTheMatch) {
    LifeMatch match;
    match.Get<match::IGameplayBus>().Fire(match::GameOverSignal{});
    EXPECT_TRUE(match.Variable<bool>("GameFinished"));
    // The tree learns of the end at once, but keeps running until the delay before the results has
    // passed.
    EXPECT_TRUE(match.Ai().IsEnabled);
    match.Play(match.Get<match::ICommonSettingsHelper>().CommonSettings().DelayBeforeShowBattleResult + 0.1f);
    EXPECT_FALSE(match.Ai().IsEnabled);

    match.Get<players::IPlayersManager>().Enable(match.bot);
    match.Play(0.6f);
    EXPECT_TRUE(match.Variable<bool>("GameFinished")) << "a respawned bot doesn't continue to fight";
}

TEST(BotLife, ModelDeterminesDamageDealtAndTaken) {
    BotMatch match({.ResistanceMultiplier = 0.8f, .DamageMultiplier = 0.5f});
    const auto& model = match.Of<players::Character>(match.bot).CurrentModel;
    const auto& person = match.Of<players::Character>(match.enemy).CurrentModel;
    // The enemy's value is the yardstick, so the result is the bot's multiplier relative to an
    // ordinary player. It is read afresh on each call and thus includes buffs added later.
    const auto resistance = [&] {
        constexpr auto Type = inventory::EDamageType::Ballistic;
        return model.ResistanceMultiplier->Get(Type) / person.ResistanceMultiplier->Get(Type);
    };
    const auto damage = [&] {
        constexpr auto Type = inventory::EDamageType::Energy;
        return model.DamageMultiplier->Get(Type) / person.DamageMultiplier->Get(Type);
    };
    EXPECT_FLOAT_EQ(resistance(), 0.8f);
    EXPECT_FLOAT_EQ(damage(), 0.5f);
    auto& characters = match.Get<players::ICharacterController>();
    characters.AddBuff(match.bot, std::make_shared<players::ResistanceBuff>(1.5f));
    characters.AddBuff(match.bot, std::make_shared<players::DamageBuff>(0.4f));
    match.Play(match.Frame);
    // The buff of 1.5 counts as 0.5 above the neutral 1: 0.8 + 0.5 = 1.3. The damage buff scales
    // instead: 0.5 * 0.4 = 0.2.
    EXPECT_FLOAT_EQ(resistance(), 1.3f) << "resistances add up";
    EXPECT_FLOAT_EQ(damage(), 0.2f) << "damage multipliers are multiplied";
}

TEST(BotLife, ReplicatedMatchHasNoAi) {
    players::MatchInfo info = match::StandaloneMatch::DefaultMatch();
    info.IsReplicated = true;
    HeadlessMatch match(info);
    const core::EntityId bot = match.Get<players::IPlayersSpawner>().Spawn(
        {.Id = 1, .Type = players::EPlayerType::Bot, .AiModel = "Soldier", .Skin = "Player"}, {}, {});
    // Longer than the start delay, so a late start of the AI would be noticed too.
    match.Play(1);
    EXPECT_TRUE(match.Get<core::EntitiesContext>().Has<players::Character>(bot));
    EXPECT_FALSE(match.Get<core::EntitiesContext>().Has<AiComponent>(bot));
}

} // namespace bots
