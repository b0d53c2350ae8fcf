/*
 * Follows matches from their start through kills and respawns to their end. Most tests drive a
 * Game, in which players 0 to 4 are team Alpha and 5 to 9 team Bravo, and which collects the game
 * over signals it hears. The tests of replicated matches use a StandaloneMatch instead, whose
 * state and result must come from MatchStatus and not from its own rules. Settings are changed
 * before the switch that starts the match they are meant for.
 */
#include "inventory/Loot.h"
#include "match/Game.h"
#include "match/GameModesConfig.h"
#include "match/GameplayStatistics.h"
#include "match/MatchRules.h"
#include "match/MatchStatus.h"
#include "match/modes/PlayersScores.h"
#include "match/states/GameOver.h"
#include "match/states/GameplayStates.h"
#include "players/damage/DamageServices.h"

#include <gmock/gmock.h>

using game::EGameMode;
using game::EPlayerTeam;
using testing::ElementsAre;

namespace match {

TEST(Deathmatch, OnlyKillingEnemiesEarnsPoints) {
    Game game;
    auto& score = game.Get<ITeamStatistics>();
    struct Kill {
        const char* what;
        int victim;
        int killer;
        int32_t alpha;
        int32_t bravo;
    };
    // The rows build on each other: the expected numbers are the totals so far, not what the
    // single kill adds.
    for (const Kill& kill : {Kill{"an enemy", 9, 0, 1, 0},
                             {"a friend", 1, 0, 1, 0},
                             {"suicide", 2, 2, 1, 0},
                             {"killed by the environment", 3, Game::Environment, 1, 0},
                             {"the other team scores", 4, 8, 1, 1},
                             {"and scores again", 0, 7, 1, 2}}) {
        game.Kill(kill.victim, kill.killer);
        EXPECT_EQ(score.GetTeamScore(EPlayerTeam::Alpha), kill.alpha) << kill.what;
        EXPECT_EQ(score.GetTeamScore(EPlayerTeam::Bravo), kill.bravo) << kill.what;
    }

    // While disabled, the statistics ignore even the kill of an enemy, so Alpha stays at 1.
    score.SetEnabled(false);
    game.Kill(9, 1);
    EXPECT_EQ(score.GetTeamScore(EPlayerTeam::Alpha), 1);
}

TEST(Deathmatch, EndsAtTheScoreLimitOrWhenTheTimeIsUp) {
    struct End {
        const char* what;
        int32_t limit;
        int kills; // by team Bravo
        EGameOverType type;
        EPlayerTeam winner;
    };
    // One game plays all the rows, so the switch below must also clear the score and the end of
    // the match before.
    Game game;
    for (const End& end : {End{"by points", 2, 2, EGameOverType::Points, EPlayerTeam::Bravo},
                           {"by time", 2, 1, EGameOverType::Timer, EPlayerTeam::Bravo},
                           {"without a limit", 0, 3, EGameOverType::Timer, EPlayerTeam::Bravo},
                           {"in a draw", 2, 0, EGameOverType::Timer, EPlayerTeam::None}}) {
        SCOPED_TRACE(end.what);
        // A limit of 0 means that there is none: three kills then leave the match running until
        // its time is up.
        game.Settings().ScoreLimit = end.limit;
        game.Settings().CommonSettings.MatchDuration = 8;
        game.Get<game::IGameModeSwitcher>().SwitchForLocalRandomScene(EGameMode::Deathmatch);
        game.Begin();
        for (int kill = 0; kill < end.kills; ++kill) {
            // Checked before every kill, so a match that ends too early is noticed: with a limit
            // of 2, the first kill must not end it.
            EXPECT_EQ(game.State(), EGameplayState::GameProcess);
            game.Kill(kill, 9);
        }
        // A fresh game has already used about 2.5 seconds, as the test of the replicated state
        // shows. Another 6 make 8.5, which is past the duration of 8. An end by points needs only
        // a moment.
        game.Play(end.type == EGameOverType::Timer ? 6 : 0.1f);
        ASSERT_EQ(game.ends.size(), 1u);
        EXPECT_EQ(game.ends[0].GameOverType, end.type);
        EXPECT_EQ(game.ends[0].WinnerTeam, end.winner);
        EXPECT_EQ(game.State(), EGameplayState::GameOver);
        game.Play(3);
        // This kill would give Alpha a point. After a draw it would even put Alpha ahead, so the
        // winner has to be settled when the match ends.
        game.Kill(8, 0);
        EXPECT_EQ(game.ends.size(), 1u) << "a match ends only once";
        EXPECT_EQ(game.Get<IGameOverController>().GameOverInfo().WinnerTeam, end.winner) << "later kills don't count";
    }
}

TEST(SoloDeathmatch, RanksPlayersByTheirOwnKills) {
    Game game(EGameMode::SoloDeathmatch);
    std::vector<core::EntityId> leaders;
    // Player 5 takes the lead from 0 and player 3 takes it from 5, with one kill each. The suicide
    // and the death by the environment change nothing, until 5 leads with its second kill.
    for (const auto& [victim, killer] : {std::pair(1, 0), {2, 5}, {4, 3}, {3, 3}, {4, Game::Environment}, {6, 5}}) {
        game.Kill(victim, killer);
        leaders.push_back(game.Get<MatchStatus>().Leader().Id);
    }
    const std::vector<PlayerScoreData>& scores = game.Get<ISoloDeathmatchStatistics>().GetSortedScores();
    EXPECT_EQ(scores.size(), 10u) << "the environment isn't a player";
    EXPECT_EQ(scores[0], (PlayerScoreData{game.Id(5), 2}));
    EXPECT_EQ(scores[1], (PlayerScoreData{game.Id(3), 1}))
        << "among equal scores, the latest to score comes first, and a suicide isn't a kill";
    EXPECT_EQ(scores[2], (PlayerScoreData{game.Id(0), 1}));
    EXPECT_THAT(leaders, ElementsAre(game.Id(0), game.Id(5), game.Id(3), game.Id(3), game.Id(3), game.Id(5)));
    EXPECT_EQ(game.Get<IPlayersScoreController>().ToText(), "Finn 2, Dan 1, Ada 1");
}

TEST(SoloDeathmatch, ReportsWinnersWithAndWithoutAScoreLimit) {
    Game game(EGameMode::SoloDeathmatch);
    // Without a limit the two kills below can't end the match, so its result can be examined while
    // it is still running.
    game.Get<MatchRules>().ScoreLimit = 0;
    game.Kill(1, 7);
    game.Kill(2, 4);
    const auto& gameOver = game.Get<IGameOverController>();
    EXPECT_FALSE(gameOver.GameIsOver());
    // The info can be asked for before the end and then names the present leaders. Both have one
    // kill, and 4 stands first because it scored last.
    EXPECT_EQ(gameOver.GameOverInfo(), (GameOverInfo{.WinningPlayers = {game.Id(4), game.Id(7)}}));
    const auto resultOf = [&](int player) { return gameOver.ResultOf(game.Id(player), EPlayerTeam::None); };
    EXPECT_EQ(resultOf(4), ERoundResult::Draw);
    EXPECT_EQ(resultOf(7), ERoundResult::Draw) << "the order of their kills doesn't matter";
    EXPECT_EQ(resultOf(1), ERoundResult::Lose);
    // The limit has to be in place before the next kill, which is the second of player 7 and
    // reaches it.
    game.Get<MatchRules>().ScoreLimit = 2;
    game.Kill(3, 7);
    EXPECT_EQ(gameOver.GameOverInfo(),
              (GameOverInfo{.GameOverType = EGameOverType::Points, .WinningPlayers = {game.Id(7)}}));
    EXPECT_EQ(resultOf(7), ERoundResult::Win);
    EXPECT_EQ(resultOf(4), ERoundResult::Lose);
    EXPECT_EQ(game.State(), EGameplayState::GameOver);
}

TEST(Match, KeepsItsReplicatedStateUpToDate) {
    Game game;
    const auto states = [&] { return game.Get<core::EntitiesContext>().Values<MatchState>(); };
    // The loops would pass without a single state. The count at the end of the test makes sure
    // that there is exactly one.
    for (const MatchState& state : states()) {
        EXPECT_EQ(state.GameplayFsmState, EGameplayState::GameProcess);
        EXPECT_NEAR(state.Timer, game.Settings().CommonSettings.MatchDuration - 2.5f, 0.1f);
    }
    game.Get<IGameplayFsm>().Switch(EGameplayState::GameOver);
    // The replicated state follows the state machine only when the match is updated, so some time
    // has to pass.
    game.Play(0.02f);
    for (const MatchState& state : states()) {
        EXPECT_EQ(state.GameplayFsmState, EGameplayState::GameOver);
    }
    EXPECT_EQ(game.Get<core::EntitiesContext>().Count<MatchState>(), 1u);
}

TEST(Match, SpawnsWeaponsOnTheMapIfPlayersMustFindThem) {
    using enum inventory::EWeaponPickMode;
    // The same game plays both matches, so the loot found in the second can't stem from a setting
    // that was there from the start.
    Game game;
    for (const auto pickMode : {Loadout, ProcureOnSite}) {
        game.Settings().CommonSettings.WeaponPickMode = pickMode;
        game.Get<game::IGameModeSwitcher>().SwitchForLocalRandomScene(EGameMode::Deathmatch);
        game.Play(0.05f);
        EXPECT_EQ(game.Get<core::EntitiesContext>().Count<inventory::ItemLoot>() > 0, pickMode == ProcureOnSite);
    }
}

TEST(Match, RespawnsPlayersEvenIfTheirTeamIsNotInTheMatch) {
    Game game;
    // The guest joins before the last player, so trouble with its unknown team would also show if
    // it kept those behind it from returning.
    const core::EntityId guest = game.Get<players::IPlayersSpawner>().Spawn(
        {.Id = 20, .Type = players::EPlayerType::Bot, .Team = EPlayerTeam::Charlie, .Skin = "Player"}, {22, 0, -35},
        {});
    const core::EntityId last = game.Get<players::IPlayersSpawner>().Spawn(
        {.Id = 21, .Type = players::EPlayerType::Bot, .Team = EPlayerTeam::Alpha, .Skin = "Player"}, {20, 0, -35}, {});
    game.Play(2.5f);
    for (const core::EntityId victim : {guest, last}) {
        game.Get<players::IDamageController>().AddDamage(victim, {.Dealer = game.Id(9), .Amount = 1000});
    }
    game.Play(0.1f);
    auto& entities = game.Get<core::EntitiesContext>();
    // Proves that the damage was deadly and that nobody returns at once; otherwise the checks
    // below would pass without a respawn. The return is due within the next 1.2 seconds.
    ASSERT_TRUE(IsDead(players::GetCharacter(entities, last)));
    game.Play(1.2f);
    EXPECT_TRUE(IsAlive(players::GetCharacter(entities, guest)));
    EXPECT_TRUE(IsAlive(players::GetCharacter(entities, last)));
}

TEST(Match, EndsWithTheReceivedResultIfReplicated) {
    for (const EGameMode mode : {EGameMode::Deathmatch, EGameMode::Gunfight}) {
        SCOPED_TRACE(core::EnumName(mode));
        players::MatchInfo info = GameModeHelper::GetFirstMatch(mode, game::EScene::DeathmatchDay);
        info.IsReplicated = true;
        StandaloneMatch match(info);
        auto& matchStatus = match.Get<MatchStatus>();
        // Stands in for an update from the server. The state machine has to take over this state
        // in the next frames.
        matchStatus.State = EGameplayState::GameProcess;
        match.Play(0.1f);
        EXPECT_EQ(match.Get<IGameplayFsm>().CurrentState(), EGameplayState::GameProcess);

        const core::EntityId player = match.Get<players::IPlayersSpawner>().Spawn(
            {.Id = 1, .Type = players::EPlayerType::Local, .Team = EPlayerTeam::Alpha, .Skin = "Player"}, {}, {});
        match.Play(0.1f);
        auto& fallen = *match.Get<core::EntitiesContext>().Get<players::Player>(player);
        // Sends the signal without any damage. The player is alone in the match, so in a Gunfight
        // its death would wipe out the whole team Alpha.
        match.Get<players::IPlayerBus>().Fire(players::PlayerDeadSignal{.Player = fallen, .Killer = fallen});
        match.Play(0.1f);
        EXPECT_FALSE(match.IsOver()) << "deaths don't end a replicated match";

        core::Lifetime lifetime;
        std::vector<GameOverSignal> ends;
        match.Get<IGameplayBusSubscriber>().Subscribe<GameOverSignal>(
            lifetime, [&](const GameOverSignal& signal) { ends.push_back(signal); });
        // The result must be set before the switch, because the signal is sent during it: the test
        // checks `ends` without playing another frame. Nobody is in team Bravo, so this winner can
        // only come from the status.
        matchStatus.GameOverType = EGameOverType::Flag;
        matchStatus.Winner = EPlayerTeam::Bravo;
        match.Get<IGameplayFsm>().Switch(EGameplayState::GameOver);
        ASSERT_EQ(ends.size(), 1u);
        EXPECT_EQ(ends[0].GameOverType, EGameOverType::Flag);
        EXPECT_EQ(ends[0].WinnerTeam, EPlayerTeam::Bravo);
    }
}

TEST(Match, NeitherStartsNorEndsByItselfIfReplicated) {
    for (const PlayableMode& mode : GameModeHelper::GetAllModes()) {
        if (mode.Mode == EGameMode::Tutorial) {
            continue; // never replicated
        }
        SCOPED_TRACE(mode.CommandLineName);
        players::MatchInfo info = GameModeHelper::GetFirstMatch(mode.Mode, game::EScene::DeathmatchDay);
        info.IsReplicated = true;
        // Three seconds are played below, so a clock that ran by itself would end the match.
        info.Duration = 1;
        StandaloneMatch match(info);
        match.Play(3);
        EXPECT_TRUE(match.Players().empty());
        EXPECT_EQ(match.Get<core::EntitiesContext>().Count<inventory::ItemLoot>(), 0u);
        EXPECT_EQ(match.Get<core::EntitiesContext>().Count<MatchState>(), 0u);
        EXPECT_FALSE(match.IsOver());
        EXPECT_EQ(match.Get<MatchStatus>().State, EGameplayState::Initialize) << "until an update is received";
    }
}

TEST(Statistics, CountKillStreaksAndLivingPlayers) {
    StatisticsEntry entry;
    for (const double time : {0.0, 1.0, 2.0, 5.0}) {
        entry.PlayerKill(time);
    }
    // Counts the kills of the last 3 seconds up to 5, which are those at 2 and 5.
    entry.UpdateMultiKills(5, 3);
    EXPECT_EQ(entry.MultiKills(), 2) << "a kill exactly at the limit still counts";
    // Death ends the streak of 4 and the multi kill. The kill at 6 therefore counts as 1, although
    // it comes only a second after the one at 5.
    entry.PlayerDead();
    entry.PlayerKill(6);
    EXPECT_EQ(entry.ToText(), "Player statistics:\nKills:5\nAssists:0\nDeaths:1\nKillStreak:1\nMultiKills:1");
    EXPECT_EQ(entry.LongestKillStreak, 4);

    Game game;
    const auto& statistics = game.Get<IGameplayStatistics>();
    game.Kill(1, 9);
    game.Kill(2, 9);
    EXPECT_EQ(statistics.Dead(), 2);
    EXPECT_EQ(statistics.Alive(), 8);
    // Spawns a player from the known infos once more and asks again at once, before a frame has
    // been played.
    game.Get<players::IPlayersSpawner>().Spawn(game.Get<players::IPlayersInfoDatabase>().Values()[0], {}, {});
    EXPECT_EQ(statistics.Dead(), 2) << "a player who has just spawned isn't dead";
}

} // namespace match
