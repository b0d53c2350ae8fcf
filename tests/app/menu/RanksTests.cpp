/*
 * Each test starts its own menu and sets up levels or items through services. Some then open a
 * window and read its view, while others call a builder or a calculation directly and inspect the
 * returned data. The test for ratings borrows the levels and statistics of the menu but brings its
 * own clock and store, so it can move time and change the remembered version at will.
 */
#include "app/menu/MenuGame.h"
#include "inventory/ItemsConst.h"
#include "menu/results/ExperienceBar.h"
#include "menu/results/PlayerProfileWindow.h"
#include "menu/results/RankWindow.h"
#include "storage/DataServices.h"

#include <cmath>

// Checks levels and what depends on them: the experience bar, the list of ranks, the profile, and requests for a
// rating.

namespace app {

TEST(ExperienceBar, FillsLevelByLevel) {
    MenuGame menu;
    const auto& levels = menu.Get<meta::ILevelModelDatabase>();
    const auto need = [&](int32_t level) { return levels.Get(level)->Exp; };
    // The last number is how full the final bar ends, from 0 to 1. In "one", level 5 starts with
    // 10 points and gains exactly what it needs, so its bar fills and the 10 points carry over to
    // level 6: two steps, ending at 10 / need(6). "Exactly one" stops at a full bar without an
    // empty one for the next level. At level 50 any surplus is cut to one point below the need, so
    // that bar never fills.
    const struct {
        const char* what;
        meta::PlayerLevelData before;
        int32_t experience;
        size_t levelUps;
        size_t steps;
        float lastTo;
    } cases[] = {
        {"none", {5, 10}, 20, 0, 1, 30.0f / need(5)},
        {"one", {5, 10}, need(5), 1, 2, 10.0f / need(6)},
        {"exactly one", {5, 0}, need(5), 1, 1, 1},
        {"three", {5, 0}, need(5) + need(6) + need(7) + 1, 3, 4, 1.0f / need(8)},
        {"the highest", {50, 7}, 1'000'000, 0, 1, (need(50) - 1.0f) / need(50)},
        {"up to the highest", {49, 0}, 1'000'000, 1, 2, (need(50) - 1.0f) / need(50)},
    };
    for (const auto& [what, before, experience, levelUps, steps, lastTo] : cases) {
        const auto bars = menu::GetExpBarAnimations(levels, before, experience);
        ASSERT_EQ(bars.size(), steps) << what;
        EXPECT_EQ(std::ranges::count_if(bars, &menu::ExpBarAnimationModel::LevelUp), levelUps) << what;
        // The first bar starts from the points that the player had before, not from empty.
        EXPECT_FLOAT_EQ(bars.front().From, static_cast<float>(before.Exp) / need(before.Level)) << what;
        EXPECT_FLOAT_EQ(bars.back().To, lastTo) << what;
    }
}

TEST(RankList, OpensAtThePlayersLevelAndScrolls) {
    MenuGame menu;
    menu.ReachLevel(12);
    menu.Get<menu::TopPanelNeonPresenter>().view->progress.OnClick();
    menu.Play(0.5);
    ASSERT_TRUE(menu.IsOnTop<menu::RankWindowPresenter>());
    auto& view = menu.View<menu::RankWindowPresenter>();
    EXPECT_EQ(view.cards.size(), 50u);
    // The track counts from 0, so level 12 is position 11.
    EXPECT_EQ(view.track.Current(), 11);
    // A negative turn of the wheel moves towards higher ranks, here from 11 to 13.
    view.track.OnWheel(-2);
    EXPECT_EQ(view.track.Current(), 13);
    menu.Play(1);
    menu.Tap(*view.track.next);
    EXPECT_EQ(view.track.Current(), 14);
    menu.PressKey(platform::Key::Escape);
    EXPECT_TRUE(menu.IsOnTop<menu::MainWindowPresenter>());
}

TEST(RankList, OffersOnlyWeaponsThatThePlayerLacks) {
    MenuGame menu;
    // Builds the list anew on each call, so it reflects the weapons that the player owns at that
    // moment.
    const auto isForSale = [&](const char* weapon) {
        return std::ranges::any_of(menu.Get<menu::RankRewardShelfBuilder>().BuildRankRewards(), [&](const auto& card) {
            return card.forSale.ToText() == core::Format("For sale: {0}", weapon);
        });
    };
    EXPECT_TRUE(isForSale("A45"));
    EXPECT_TRUE(isForSale("Stinger"));
    menu.Get<meta::IPlayerWeaponsController>().AddWeapon(inventory::ItemsConst::A45);
    EXPECT_FALSE(isForSale("A45"));
    EXPECT_TRUE(isForSale("Stinger"));
}

TEST(Ranks, HaveTenDifferentTitles) {
    MenuGame menu;
    // The set drops repeated titles, so its size counts different ones. Cards without a title are
    // skipped.
    std::set<std::string> titles;
    for (const menu::RankRewardData& card : menu.Get<menu::RankRewardShelfBuilder>().BuildRankRewards()) {
        if (!card.rankTitle.IsEmpty()) {
            titles.insert(card.rankTitle.ToText());
        }
    }
    EXPECT_EQ(titles.size(), 10u);
}

TEST(PlayerProfile, ShowsTheRewardsOfTheNextLevelIfThereIsOne) {
    MenuGame menu;
    menu.ReachLevel(3);
    menu.Tap(menu.Get<menu::TopPanelNeonPresenter>().view->profile);
    menu.Play(0.5);
    ASSERT_TRUE(menu.IsOnTop<menu::PlayerProfilePresenter>());
    const auto& view = menu.View<menu::PlayerProfilePresenter>();
    EXPECT_EQ(view.heading.Get(), "Rewards for the next level");
    // Level 50 is the highest, so there is no next level. The window is still open and must change
    // its heading by itself within a frame.
    menu.ReachLevel(50);
    menu.Frame();
    EXPECT_NE(view.heading.Get(), "Rewards for the next level");
}

TEST(LevelRewards, AreAddedUpForSeveralLevels) {
    MenuGame menu;
    for (const meta::LevelModel& level :
         {meta::LevelModel{.Level = 8, .Cores = 5, .Abilities = {"Discharge"}},
          {.Level = 9, .Cores = 10, .BronzeKeys = 1, .GoldKeys = 1, .Abilities = {"Passive.Agility"}},
          {.Level = 10, .Cores = 20, .SilverKeys = 2},
          {.Level = 11, .Cores = 30, .BronzeKeys = 1, .Abilities = {"Passive.IronGrip"}}}) {
        // Overwrites the rows in the database of this menu, so the sums below don't depend on the
        // configuration.
        const_cast<meta::LevelModel&>(*menu.Get<meta::ILevelModelDatabase>().Get(level.Level)) = level;
    }
    // Both ends of the range count: 10 + 20 + 30 gives 60 Cores, and the 5 of level 8 stay out.
    // The bronze keys of levels 9 and 11 share one entry.
    const auto rewards = menu.Get<menu::LevelRewardsBuilder>().Build(9, 11);
    ASSERT_EQ(rewards.size(), 6u) << "Cores, three kinds of keys, two abilities";
    EXPECT_EQ(rewards[0].card.amount.ToText(), "x60");
    EXPECT_EQ(menu.Get<menu::LevelRewardsBuilder>().Build(8, 8).back().rarity, meta::ERarity::Rare)
        << "the last reward is the ability Discharge";
}

TEST(RateUs, AsksExperiencedPlayersOncePerVersionAndNotTooOften) {
    MenuGame menu;
    // Only UtcNow matters here. It is computed from the hours, so the test moves time by changing
    // that number.
    struct Clock final : core::Implements<core::IDateTimeProvider> {
        core::LocalTime Now() const override { return {}; }
        core::UtcTime UtcNow() const override { return core::UtcTime(std::chrono::hours(hours)); }
        core::LocalTime Today() const override { return {}; }
        core::LocalTime NearestMidNight() const override { return {}; }
        void SetServerDate(core::UtcTime) override {}
        int hours = 490'000;
    } clock;
    storage::MemoryDataService store;
    auto& statistics = menu.Get<storage::IStatistics>();
    const menu::RateUsSettings settings;
    // Reads the clock and the store again on later calls, so both are declared before it and
    // outlive it.
    menu::RateUsDataProvider asked(menu.Get<meta::IPlayerLevelController>(), statistics, settings, store, clock,
                                   menu.Get<reports::IAnalytics>());
    SetPlayerRounds(statistics, 5);
    EXPECT_FALSE(asked.NeedToShow());
    // The sixth round is the first that makes the question due.
    SetPlayerRounds(statistics, 6);
    EXPECT_TRUE(asked.NeedToShow());
    asked.Later(menu::EPositiveEventType::Place1);
    // After "later", 72 hours are not yet enough, but 73 are.
    clock.hours += 72;
    EXPECT_FALSE(asked.NeedToShow());
    clock.hours += 1;
    EXPECT_TRUE(asked.NeedToShow());
    asked.AppRated(menu::EPositiveEventType::LevelUp);
    // Once the player has rated, waiting doesn't bring the question back, however long; only a
    // different version does.
    clock.hours += 1000;
    EXPECT_FALSE(asked.NeedToShow());
    // Pretends that the last rating was for another version, which makes the running one count as
    // new.
    const auto update = [&] { store.SetString("RateUs.Version", "the one before"); };
    update();
    EXPECT_TRUE(asked.NeedToShow());
    asked.AppRated(menu::EPositiveEventType::LevelUp);
    // Only the two ratings are counted; the postponement isn't.
    EXPECT_EQ(store.GetInt("RateUs.Count", 0), 2);
    // The version counts as new again, so the time alone must prevent the question: now lies 500
    // hours before the last rating.
    clock.hours -= 500;
    update();
    EXPECT_FALSE(asked.NeedToShow()) << "the clock has been set back";
}

} // namespace app
