/*
 * Feeds signals into a match and compares the counters with sums worked out by hand. CountedMatch
 * binds the statistics services to a match with a local player at index 0, and its helpers turn
 * indices into signals on the player bus. The counters add to session entries while the battle
 * runs, and OnBattleComplete() is called before the tests read global entries. The test of streaks
 * needs no match: it gives BattleStatistics its own store and clock and reports results directly.
 */
#include "match/MatchHost.h"
#include "meta/Player.h"
#include "meta/statistics/BattleStatistics.h"
#include "meta/statistics/Counters.h"
#include "weapons/Weapons.h"

namespace meta {

using game::EGameMode;
using match::ERoundResult;
using storage::IStatistics;

namespace {

/// A match whose first player is the local player.
struct CountedMatch : match::MatchHost {
    CountedMatch()
        : MatchHost({.HasLocalPlayer = true}, 1, [](core::Container& container) {
              container.Bind<storage::MemoryDataService>();
              container.Bind<storage::StatisticsManager>();
              container.Bind<players::LocalPlayerProvider>();
              container.Bind<PlayerDeadStatisticsCounter>();
              container.Bind<PlayerShotsStatisticsCounter>();
              container.Bind<AbilityStatisticsCounter>();
              container.Bind<BattleStatistics>();
          }) {}

    template <class Signal>
    void Fire(const Signal& signal) {
        Get<players::IPlayerBus>().Fire(signal);
    }
    // Must come before the signals of a test, as it opens the battle for the statistics and then
    // announces the start of the game.
    void Begin() {
        Get<IBattleStatistics>().OnBattleBegin();
        Get<match::IGameStartListener>().OnGameStart({});
    }
    void Kill(size_t victim, size_t killer) {
        players::PlayerDeadSignal signal{Of<players::Player>(victim), Of<players::Player>(killer), {}};
        Fire(signal);
    }
    // The item is given separately from the dealer, so a hit can come from a player without coming
    // from a weapon.
    void Hurt(size_t target, size_t dealer, const inventory::ItemInstanceId& item, float amount) {
        Fire(players::PlayerDamageSignal{
            .TargetId = Players()[target],
            .Damage = {.Dealer = Players()[dealer], .DamageItemId = item, .Amount = amount}});
    }
    void SetFireMode(size_t player, weapons::EWeaponFireMode mode) {
        Get<weapons::IFireModeController>().SetFireMode(Players()[player], mode);
    }
    inventory::ItemInstanceId Held() { return Of<weapons::Weapon>(0).WeaponInstance->TargetInstanceId; }
    double Total(const std::string& name) { return Get<IStatistics>().GetSessionEntry(name).Total; }
};

} // namespace

TEST(BattleStatistics, CountTheLocalPlayersActions) {
    CountedMatch game;
    game.Begin();
    const inventory::ItemInstanceId weapon = game.Held();
    const std::string name = weapon.TargetItemId.ToText();
    for (int shot = 0; shot < 10; ++shot) {
        game.Fire(weapons::WeaponAttackSignal{.PlayerId = game.Players()[0], .WeaponId = weapon});
        // The same weapon id in another player's hands: the shots must be told apart by player, or
        // the total would be 20.
        game.Fire(weapons::WeaponAttackSignal{.PlayerId = game.Players()[1], .WeaponId = weapon});
    }
    for (int hit = 0; hit < 4; ++hit) {
        game.Hurt(5, 0, weapon, 10);
    }
    game.Hurt(5, 0, inventory::ItemInstanceId::None(), 7);
    game.Hurt(0, 0, weapon, 5); // the player hits themselves, which counts only as a hit received
    game.Hurt(5, 1, weapon, 99);
    game.Kill(5, 0);
    game.Kill(5, 1);
    game.Kill(0, 0); // suicide
    game.Fire(inventory::AbilityStateChangedSignal{.OwnerId = game.Players()[0],
                                                   .AbilityId = inventory::AbilityId("Hunt"),
                                                   .State = inventory::EAbilityState::Active});

    // Hits are 4 with the weapon and 1 without, so 5, and damage is 4 * 10 + 7 = 47. The 99 dealt
    // by player 1 and the 5 the player deals to themselves are left out. The suicide is a death
    // but not a kill, and the kill by player 1 counts for nobody here.
    for (const auto& [counter, value] : {std::pair("player.Shots", 10),
                                         {"player.Hits", 5},
                                         {"player.Damage", 47},
                                         {"player.HitsReceived", 1},
                                         {"player.Kills", 1},
                                         {"player.Deaths", 1},
                                         {"NonWeapon.Damage", 7}}) {
        EXPECT_EQ(game.Total(counter), value) << counter;
    }
    const auto& statistics = game.Get<IBattleStatistics>();
    EXPECT_EQ(statistics.GetActiveAbilitiesStatistics().At("ability.Hunt.Activations"), 1);
    // The weapon's share leaves out the hit without an item: 4 hits in 10 shots, with 4 * 10 = 40
    // damage.
    const WeaponStatisticsEntry expected{name, 1, 4, 10, 40, "Manual"};
    game.Play(1);
    const auto& counted = game.Get<storage::IDebugStatisticsDatabase>().SessionEntries();
    // Taken after a second of play and before the first weapon query, so that an entry created by
    // the query itself would show.
    const size_t before = counted.Count();
    for (int asked = 0; asked < 50; ++asked) {
        EXPECT_EQ(statistics.GetWeaponsStatistics().At(name), expected);
    }
    EXPECT_EQ(counted.Count(), before) << "reading the statistics must not add entries";
    const auto summary = game.Get<IBattleStatistics>().OnBattleComplete(EGameMode::Deathmatch, ERoundResult::Win);
    EXPECT_EQ(summary.Weapons.At(name), expected);
    // 4 weapon hits / 10 shots = 0.4. Counting the hit without a weapon would give 0.5.
    EXPECT_DOUBLE_EQ(game.Get<IStatistics>().GetGlobalEntry("player.Accuracy").Total, 0.4);
    EXPECT_EQ(game.Get<IStatistics>().GetGlobalEntry("player.Deathmatch.Kills").Total, 1);
}

TEST(BattleStatistics, MeasureHowLongTheLocalPlayerUsesEachFireMode) {
    using enum weapons::EWeaponFireMode;
    CountedMatch game;
    game.Begin();
    const std::string weapon = game.Held().TargetItemId.ToText();
    game.SetFireMode(0, Auto);
    game.Play(5);
    // Another player's change of mode must not end the local player's time in Auto, which goes on
    // for 5 + 1 = 6 seconds.
    game.SetFireMode(1, Auto);
    game.Play(1);
    game.SetFireMode(0, Manual);
    game.Play(2);
    game.Get<IBattleStatistics>().OnBattleComplete(EGameMode::Deathmatch, ERoundResult::Draw);
    // The same times are kept twice, for the player as a whole and for the weapon held. Together
    // they make up the round: 6 + 2 = 8 seconds.
    for (const std::string& owner : {std::string("player"), weapon}) {
        EXPECT_NEAR(game.Get<IStatistics>().GetGlobalEntry(owner + ".FireMode.Auto").Total, 6, 0.1) << owner;
        EXPECT_NEAR(game.Get<IStatistics>().GetGlobalEntry(owner + ".FireMode.Manual").Total, 2, 0.1) << owner;
    }
    EXPECT_NEAR(game.Get<IStatistics>().GetGlobalEntry("round.Duration").Last, 8, 0.1);
}

TEST(BattleStatistics, TrackWinningAndLosingStreaks) {
    using enum ERoundResult;
    core::HostClock clock;
    storage::MemoryDataService store;
    storage::StatisticsManager counters(store, clock);
    core::EntitiesContext entities;
    BattleStatistics statistics(counters, entities);
    const struct {
        ERoundResult result;
        int wins, losses, winsInOneRow, losesInOneRow;
    } matches[] = {{Win, 1, 0, 1, 0},  {Win, 2, 0, 2, 0},  {Draw, 2, 1, 2, 0}, {Lose, 2, 2, 0, 1},
                   {Draw, 2, 3, 0, 1}, {Lose, 2, 4, 0, 2}, {Win, 3, 4, 1, 0}};
    for (const auto& played : matches) {
        statistics.OnBattleBegin();
        statistics.OnBattleComplete(EGameMode::Domination, played.result);
        EXPECT_EQ(counters.GetGlobalEntry("player.Wins").Total, played.wins);
        // Every match here is played in Domination, so the counter of the mode must equal the
        // overall one.
        EXPECT_EQ(counters.GetGlobalEntry("player.Domination.Wins").Total, played.wins);
        EXPECT_EQ(counters.GetGlobalEntry("player.Loses").Total, played.losses);
        // The length of a streak is read from Count, unlike the wins and losses, which are read
        // from Total.
        EXPECT_EQ(counters.GetGlobalEntry("player.WinsInOneRow").Count, played.winsInOneRow);
        EXPECT_EQ(counters.GetGlobalEntry("player.LosesInOneRow").Count, played.losesInOneRow);
    }
    // 3 wins and 4 losses, draws included, make the 7 rounds.
    EXPECT_EQ(statistics.GetPlayerRounds(), 7);
}

} // namespace meta
