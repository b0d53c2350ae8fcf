/*
 * Checks what a finished match gives the local player: experience, currency, picked-up items, win
 * and loss counts, and the podium shown at the end. A typical test builds an EarningMatch, puts
 * kills, scores or player status into it, ends the match or fires a gameplay signal, then reads
 * the result or the profile's services. Input has to be in place before the match ends, because
 * the first result stands. Persistence is tested by building new objects on the same settings or
 * store, as a restarted program would.
 */
#include "inventory/Inventory.h"
#include "match/modes/Scores.h"
#include "meta/EarningMatch.h"
#include "meta/results/BattleFinish.h"

#include <gmock/gmock.h>

namespace meta {

using match::ERoundResult;
using testing::ElementsAre;

namespace {

// Keeps the order of ExpModels and any duplicates, so callers that compare with ElementsAre or a
// vector also check the order and that no further source was paid.
std::vector<ESourceExperienceType> Sources(const GameResultModel& result) {
    std::vector<ESourceExperienceType> sources;
    for (const ResultExpModel& model : result.ExpModels) {
        sources.push_back(model.ExperienceModel.ExperienceType);
    }
    return sources;
}

} // namespace

// Player 0 is the local player and plays for Alpha, so a win for Bravo is a loss here. Player 7
// leads with 90 points, and players 0 and 3 share second place with 50, which still earns Place2.
TEST(GameResult, PaysItsRewardsOnceAndIsSaved) {
    EarningMatch match;
    auto& inventory = match.Get<IInventory>();
    // Taken before the match, so that the last check can measure what was added without assuming
    // that a new profile starts with nothing.
    const int32_t cores = inventory.GetAmount(ECurrencyType::Cores);
    EXPECT_EQ(match.Get<IGameResult>().Get(), nullptr);
    match.Statistics(0).Kills = 5;
    match.Score(0, 50);
    match.Score(3, 50);
    match.Score(7, 90);
    match.game.Of<inventory::PlayerInventory>(0).Items.Set(inventory::ItemId("Currency.GoldKey"), 2);
    match.End(game::EPlayerTeam::Bravo);

    const GameResultModel result = match.Result();
    EXPECT_EQ(result.Result, ERoundResult::Lose);
    EXPECT_THAT(Sources(result), ElementsAre(ESourceExperienceType::Place2, ESourceExperienceType::DeathmatchLose));
    const auto& settings = match.Get<match::ICommonSettingsHelper>().CommonSettings().RewardSettings;
    // The five kills set above are paid on top of the fixed amount for a loss.
    EXPECT_EQ(result.Cores, settings.Lose + 5 * settings.Kill);
    EXPECT_EQ(result.PlayerLevelData, PlayerLevelData());
    EXPECT_THAT(result.PickedUp, ElementsAre(BattleReward{ECurrencyType::GoldKey, 2}));
    match.End(game::EPlayerTeam::Alpha); // has no effect

    const core::EntityId self = match.game.Players()[0];
    // The server also counts kills that this device has missed.
    match.Get<match::MatchStatus>().Players = {{.Id = self, .Kills = 7}};
    // The status says 7 kills and the local statistics say 5. The larger number from the server is
    // the one that must be paid.
    EXPECT_EQ(match.Get<ISoftRewardCalculator>().CalculateReward(self, ERoundResult::Lose),
              settings.Lose + 7 * settings.Kill);

    // A second player built from the same settings sees just what was saved. Experience and cores
    // must match one payment exactly, so a second payout by the repeated End would show here.
    Player next(match.settings.All());
    EXPECT_EQ(next.Get<IPlayerLevelController>().Exp(), result.TotalExp());
    EXPECT_EQ(next.Get<IInventory>().GetAmount(ECurrencyType::Cores), cores + result.Cores);
    EXPECT_GE(next.Get<IInventory>().GetAmount(ECurrencyType::GoldKey), 2);
}

TEST(GameResult, IncludesAssistsThatThisDeviceHasMissed) {
    // The expected number is the server's total minus the larger of what this device counted and
    // what it had already rewarded, and at least 0. In the last case that is 5 - max(1, 3) = 2:
    // the one assist counted since the restart is among the three rewarded, so adding both would
    // leave one too few.
    const struct {
        const char* name;
        int32_t total, counted, missed;
        int32_t rewarded = 0;
    } cases[] = {{"the program was restarted", 3, 0, 3},
                 {"it has counted another since", 4, 1, 3},
                 {"it has counted them all", 2, 2, 0},
                 {"the server's number is late", 1, 2, 0},
                 {"it has stored some before a restart", 5, 1, 2, 3}};
    for (const auto& [name, total, counted, missed, rewarded] : cases) {
        EarningMatch match;
        match.Statistics(0).Assists = counted;
        // Rewards stored before a restart are imitated by applying the experience directly,
        // without raising the assist statistic.
        for (int32_t i = 0; i < rewarded; ++i) {
            match.Get<IExperienceController>().ApplySourceExperience({ESourceExperienceType::MajorAssist, 5});
        }
        match.Get<match::MatchStatus>().Players = {{.Id = match.game.Players()[0], .Assists = total}};
        match.Get<GameOverExperienceGiver>().Give(ERoundResult::Lose, false);
        // Adds up the catch-up source alone. The MajorAssist entries applied above are a different
        // source and must not be mistaken for it, and the sum stays 0 if no catch-up was given.
        int32_t given = 0;
        for (const ResultExpModel& model : match.Get<IExperienceController>().GetExpModels()) {
            given += model.ExperienceModel.ExperienceType == ESourceExperienceType::Assists ? model.Amount : 0;
        }
        EXPECT_EQ(given, missed) << name;
    }
}

TEST(MatchEarnings, SurviveARestartInTheSameOnlineMatchUntilTheyArePaid) {
    storage::MemoryDataService store;
    const players::LocalPlayerProvider localPlayer;
    // Starts the program, joins the match and earns another combo. Returns how many it has counted in this match.
    const auto earn = [&](const players::MatchInfo& match, bool isOver = false) {
        // The wrappers are rebuilt on each call while the store lives on, so a count above 1 can
        // only have come from the store. The tally refers to the earnings, and these to the stored
        // record, hence this order of construction.
        Stored<UnpaidEarnings> stored(store, UnpaidEarnings::StoreKey);
        MatchEarnings earnings(match, localPlayer, stored);
        ExperienceController tally(earnings);
        tally.ApplySourceExperience({ESourceExperienceType::KillsCombo, 6});
        // The end of the match pays the earnings and clears the stored record. The tally still
        // reports its full count afterwards, which is why the call that ends the match returns 3.
        if (isOver) {
            earnings.OnGameOver({});
        }
        // One combo has just been applied, so there is a first model to read. Amount is how often
        // the source was earned, not its experience: the 6 above does not affect it.
        return tally.GetExpModels().front().Amount;
    };
    const players::MatchInfo online{
        .RandomSeed = 7, .OwnerId = 2, .GameplayType = game::EGameplayType::Network, .KeepsScore = true};
    EXPECT_EQ(earn(online), 1);
    // The seed and owner are the same as online, but the match is neither networked nor keeps a
    // score. It must start from 1 and also leave the online record alone, which the 2 on the next
    // call proves.
    EXPECT_EQ(earn({.RandomSeed = 7, .OwnerId = 2}), 1) << "a match against bots";
    EXPECT_EQ(earn(online), 2);
    EXPECT_EQ(earn(online, true), 3);
    EXPECT_EQ(earn(online), 1) << "the others have been paid";

    // A stored record belongs to one combination of seed and owner. Changing either one alone
    // makes the count start again at 1.
    players::MatchInfo other = online;
    other.RandomSeed = 9;
    EXPECT_EQ(earn(other), 1) << "another match";
    other.OwnerId = 3;
    EXPECT_EQ(earn(other), 1) << "another player's slot";

    other.KeepsScore = false;
    Stored<UnpaidEarnings> stored(store, UnpaidEarnings::StoreKey);
    // Constructing the earnings for a match without a score is enough to drop the record left by
    // the previous call. Otherwise the next call would continue from 1 and return 2.
    MatchEarnings(other, localPlayer, stored); // the program ends before the player earns anything
    other.KeepsScore = true;
    EXPECT_EQ(earn(other), 1) << "the player had left the match, and started again without a score";
}

TEST(GameResult, IsSavedInASingleStep) {
    EarningMatch match;
    match.Get<reports::IGameAnalyticsHelper>().BattleStart(game::EGameMode::Deathmatch);
    // Lets a frame pass so that saving caused by the start of the battle is done before the
    // snapshot, and cannot be taken for part of the result.
    match.game.scheduler.Advance(1.0f / 60);
    const std::string before = core::ToJson(match.settings.All());
    // The signal is fired directly and no time is advanced before the comparison, so this looks at
    // the state between the end of the match and the next frame.
    match.Get<match::IGameplayBus>().Fire(match::GameOverSignal{.WinnerTeam = game::EPlayerTeam::Alpha});
    EXPECT_EQ(core::ToJson(match.settings.All()), before)
        << "nothing may be saved yet, or a crash now would leave only part of the result";
    match.game.scheduler.Advance(1.0f / 60);
    const std::string after = core::ToJson(match.settings.All());
    EXPECT_NE(after, before);
    // A further second of play must not change the settings. A reward that was saved late would
    // show up as a difference here.
    match.game.Play(1);
    EXPECT_EQ(core::ToJson(match.settings.All()), after) << "everything must be saved in a single step";
}

// Premium adds a bonus equal to the base experience, reported separately, but doubles the cores
// within the one number. There are no kills, so the cores are twice the plain reward for a win.
TEST(GameResult, PaysTwiceAsMuchWithPremium) {
    EarningMatch match;
    match.Get<IPremiumAccountController>().AddDays(1);
    match.End(game::EPlayerTeam::Alpha);
    EXPECT_EQ(match.Result().BonusExp, match.Result().Exp);
    EXPECT_EQ(match.Result().Cores, 2 * match.Get<match::ICommonSettingsHelper>().CommonSettings().RewardSettings.Win);
}

TEST(GameResult, DependsOnThePlayersFinalPlacingInFreeForAll) {
    using enum ESourceExperienceType;
    // Each entry in killers is the index of a player who scores one kill, in that order; 0 is the
    // local player. In the first case player 0 has 2 kills against 1 for the others and wins. In
    // the last, four players have 1 kill each, so player 0 is first but the match is a draw.
    const struct {
        const char* name;
        std::vector<size_t> killers;
        std::vector<ESourceExperienceType> expected;
    } cases[] = {{"won", {1, 2, 3, 4, 5, 0, 0}, {Place1, SoloDeathmatchWin}},
                 {"lost", {1, 2, 3, 4, 5}, {SoloDeathmatchLose}},
                 {"shares first place with players who scored later", {0, 1, 2, 3}, {Place1, SoloDeathmatchDraw}}};
    for (const auto& [name, killers, expected] : cases) {
        SCOPED_TRACE(name);
        EarningMatch match(game::EGameMode::SoloDeathmatch);
        const size_t last = match.game.Players().size() - 1;
        for (const size_t killer : killers) {
            match.Get<players::IPlayerBus>().Fire(players::PlayerDeadSignal{
                match.game.Of<players::Player>(last), match.game.Of<players::Player>(killer), {}});
        }
        match.End(game::EPlayerTeam::None);
        EXPECT_EQ(Sources(match.Result()), expected);
        // The total must be the sum of the expected sources as listed in the database, so nothing
        // else may add experience.
        int32_t exp = 0;
        for (const ESourceExperienceType source : expected) {
            exp += match.Get<SourceExperienceDatabaseAsset>().Find(source)->Amount;
        }
        EXPECT_EQ(match.Result().Exp, exp);
    }
}

// Players 0 and 7 both have 40 points and both are marked as best. Player 0 is listed first
// although player 7 scored first, and player 5 with 20 points falls off the end.
TEST(BattleFinish, ListsTheThreeBestPlayersOfTheMatch) {
    EarningMatch match;
    for (const auto& [player, points] : {std::pair(7, 40), {0, 40}, {2, 30}, {5, 20}}) {
        match.Score(static_cast<size_t>(player), points);
    }
    match.End(game::EPlayerTeam::Alpha);
    const BattleFinishModel& model = match.Get<IBattleFinishDataBuilder>().Build(ERoundResult::Win);
    EXPECT_EQ(model.GameResult.Cores, match.Result().Cores);
    EXPECT_FALSE(model.SingleTable);
    std::string best;
    for (const BattleFinishPlayerData& player : model.BestPlayers) {
        EXPECT_NE(player.WeaponInstance, nullptr);
        best += core::Format("{0} {1} {2}{3}, ", player.Profile.Nickname, player.Score, player.IsMVP ? "best " : "",
                             player.IsFriend ? "friend" : "enemy");
    }
    EXPECT_EQ(best, "Ada 40 best friend, Hugo 40 best enemy, Cleo 30 friend, ");
}

TEST(BattleFinish, LeavesPlayersWithoutPointsOffThePodium) {
    // Running with either winner puts the local player once on the winning side and once on the
    // losing side.
    for (const game::EPlayerTeam winner : {game::EPlayerTeam::Alpha, game::EPlayerTeam::Bravo}) {
        EarningMatch match(game::EGameMode::Domination);
        // Points go to the team and to no player, so the table has a winner while every personal
        // score is 0. Neither the podium nor the reward for first place may be handed out for
        // that.
        match.Get<match::IDominationScoreController>().AddScore(winner, 5);
        match.End(winner);
        EXPECT_TRUE(match.Get<IBattleFinishDataBuilder>().Build(match.Result().Result).BestPlayers.empty());
        for (const match::PlayerStatus& player : std::span(match.Get<match::MatchStatus>().Players).first(3)) {
            EXPECT_TRUE(player.HasWon) << "the winning team is at the top of the table";
        }
        for (const ESourceExperienceType source : Sources(match.Result())) {
            EXPECT_NE(source, ESourceExperienceType::Place1);
        }
    }
}

TEST(BattleFinish, ComparesThePlayerWithTheBestOpponentInFreeForAll) {
    // The third number is the expected red score, which is the best opponent's: 1 when the player
    // leads 2 to 1, and 2 when the player trails 1 to 2. Blue is the player's own score.
    for (const auto& [own, other, red] : {std::tuple(2, 1, 1), {1, 2, 2}, {0, 0, 0}}) {
        EarningMatch match(game::EGameMode::SoloDeathmatch);
        // Kills alternate between the two players until each has reached its number, so neither
        // gets all of its points before the other starts.
        for (int kill = 0; kill < std::max(own, other); ++kill) {
            for (const auto& [killer, kills] : {std::pair(0, own), {3, other}}) {
                if (kill < kills) {
                    match.Get<players::IPlayerBus>().Fire(
                        players::PlayerDeadSignal{match.game.Of<players::Player>(1),
                                                  match.game.Of<players::Player>(static_cast<size_t>(killer)),
                                                  {}});
                }
            }
        }
        match.End(game::EPlayerTeam::None);
        const BattleFinishModel& model = match.Get<IBattleFinishDataBuilder>().Build(match.Result().Result);
        const int32_t perKill = match.Get<match::IDeathmatchSettings>().ScorePerKill();
        EXPECT_EQ(model.BlueTeamScore, own * perKill);
        EXPECT_EQ(model.RedTeamScore, red * perKill);
        EXPECT_TRUE(model.SingleTable);
    }
}

TEST(GameResult, CountsLeavingARunningMatchAsOneLoss) {
    // Leaving counts as a loss only if the match has begun, is not over and is not merely being
    // watched. After a win the round stays a win, while a player still in the airplane does lose.
    const struct {
        bool hasBegun, isOver;
        int32_t rounds, losses, wins;
        bool isWatched = false;
        bool isInTheAirplane = false;
    } cases[] = {{false, false, 0, 0, 0},
                 {true, false, 1, 1, 0},
                 {true, true, 1, 0, 1},
                 {true, false, 0, 0, 0, true},
                 {true, false, 1, 1, 0, false, true}};
    for (const auto& leaving : cases) {
        EarningMatch match;
        if (leaving.hasBegun) {
            match.Get<reports::IGameAnalyticsHelper>().BattleStart(game::EGameMode::Deathmatch);
        }
        if (leaving.isOver) {
            match.End(game::EPlayerTeam::Alpha);
        }
        if (leaving.isWatched) {
            auto& infos = match.Get<players::IPlayersInfoDatabase>();
            // The entry is changed in a copy, so it has to be written back with Set to take
            // effect.
            players::PlayerInfo self = infos.Get(1);
            self.Type = players::EPlayerType::Remote;
            infos.Set(1, self);
        }
        if (leaving.isInTheAirplane) {
            match.Get<players::ILocalPlayerSetter>().SetLocal({}, {});
        }
        // Fired twice on purpose: the second signal must not add another round or loss.
        match.Get<match::IGameplayBus>().Fire(match::GameLeaveSignal());
        match.Get<match::IGameplayBus>().Fire(match::GameLeaveSignal());
        const auto& statistics = match.Get<storage::IStatistics>();
        EXPECT_EQ(GetPlayerRounds(statistics), leaving.rounds);
        EXPECT_EQ(GetPlayerWins(statistics), leaving.wins);
        EXPECT_EQ(statistics.GetGlobalEntry("player.Loses").Total, leaving.losses);
        EXPECT_EQ(statistics.GetGlobalEntry("player.WinsInOneRow").Count, leaving.wins);
    }
}

TEST(Keys, AreAwardedAccordingToTheirChances) {
    using enum inventory::ELootBoxKeyConditionType;
    // A small table replaces the real one so that the chances are certain: 1 always drops and 0
    // never does, which makes the random roll predictable. The last number in each row is the
    // amount, so the winner gets 3 gold keys.
    struct Chances final : core::ADatabase<game::EGameMode, std::vector<inventory::LootBoxKeysChancesModel>> {
        Chances() : ADatabase("Chances") {}
    } chances;
    const auto mode = game::EGameMode::Domination;
    chances.Add(mode,
                std::make_shared<std::vector<inventory::LootBoxKeysChancesModel>>(
                    std::vector<inventory::LootBoxKeysChancesModel>{{mode, Win, ECurrencyType::GoldKey, 1, 3},
                                                                    {mode, Win, ECurrencyType::SilverKey, 0, 9},
                                                                    {mode, Lose, ECurrencyType::BronzeKey, 1, 1}}));
    EXPECT_THAT(RollKeys(chances, ERoundResult::Win, mode), ElementsAre(BattleReward{ECurrencyType::GoldKey, 3}));
    // A draw has no row in the table, and the Camp mode has no entry at all. Both must give an
    // empty list and not an error.
    EXPECT_THAT(RollKeys(chances, ERoundResult::Draw, mode), ElementsAre());
    EXPECT_THAT(RollKeys(chances, ERoundResult::Win, game::EGameMode::Camp), ElementsAre());
}

} // namespace meta
