/*
 * Checks the player's progress: EXP and levels, the gifts and imports of the first start, content
 * unlocked by level, and premium time. Tests either let a Player start afresh or prepare its
 * stored data with WithLevel or With, then act through its controllers. A restart is a second
 * Player built from the first one's Disk(). Expected EXP comes from the level table through ExpOf,
 * so the tests hold when the table is rebalanced.
 */
#include "core/LogCapture.h"
#include "meta/FirstStart.h"
#include "meta/Player.h"
#include "meta/levels/LevelController.h"
#include "meta/levels/UnlockedContent.h"
#include "meta/rewards/Premium.h"

#include <gmock/gmock.h>

namespace meta {

using std::chrono::days;
using std::chrono::hours;
using testing::ElementsAre;

namespace {

StoredValues WithLevel(int32_t level, int32_t exp = 0) {
    Player player;
    // Stored directly, past the level controller, so that tests can also plant invalid values such
    // as level 900.
    player.Get<Stored<PlayerLevelData>>().Set({level, exp});
    player.EndFrame();
    return player.Disk();
}

// Returns the EXP needed to leave `level`, not to reach it: going from level 1 to 2 takes
// ExpOf(player, 1). The level must exist in the table.
int32_t ExpOf(Player& player, int32_t level) {
    return player.Get<ILevelModelDatabase>().Get(level)->Exp;
}

} // namespace

TEST(Levels, RiseWithExpAndAreRewardedOneByOne) {
    Player player;
    auto& level = player.Get<IPlayerLevelController>();
    auto& inventory = player.Get<IInventory>();
    const int32_t first = ExpOf(player, 1);
    std::vector<int32_t> reached;
    core::Lifetime subscriptions;
    level.OnLevelUp.Subscribe(subscriptions, [&](int32_t now) { reached.push_back(now); });
    EXPECT_FALSE(level.AddExp(first - 1));
    EXPECT_EQ(level.Data(), (PlayerLevelData{1, first - 1}));

    // Read only now because the first start has already paid the Cores of level 1, which must not
    // count among the rewards below.
    const int32_t cores = inventory.GetAmount(ECurrencyType::Cores);
    EXPECT_FALSE(player.Get<IPlayerWeaponsController>().HasWeapon(ItemId("Weapon.MeleeCombatKnife")));
    // The 1 completes level 1, the next two amounts fill levels 2 and 3, and 50 is left over. One
    // call thus raises three levels, and each must be announced and rewarded.
    EXPECT_TRUE(level.AddExp(1 + ExpOf(player, 2) + ExpOf(player, 3) + 50));
    EXPECT_EQ(level.Data(), (PlayerLevelData{4, 50}));
    EXPECT_THAT(reached, ElementsAre(2, 3, 4));
    int32_t given = 0;
    for (const int32_t one : reached) {
        given += player.Get<ILevelModelDatabase>().Get(one)->Cores;
    }
    EXPECT_EQ(inventory.GetAmount(ECurrencyType::Cores), cores + given);
    EXPECT_TRUE(player.Get<IPlayerWeaponsController>().HasWeapon(ItemId("Weapon.MeleeCombatKnife")))
        << "rewards are given at once";
}

TEST(Levels, StopAt50AndRepairInvalidData) {
    // An expected EXP of -1 means one less than the level needs, the most it can hold, as that
    // number depends on the table. `hasRisen` is what AddExp returns, so it's false in the row
    // with a million EXP: the level ends at 6, but the call doesn't report this rise. The last row
    // shows that negative EXP is ignored.
    const struct {
        PlayerLevelData stored;
        int32_t exp;
        PlayerLevelData left;
        bool hasRisen;
    } cases[] = {{{50, 10}, 100, {50, 110}, false},
                 {{50, 10}, std::numeric_limits<int32_t>::max(), {50, -1}, false},
                 {{49, 0}, std::numeric_limits<int32_t>::max(), {50, -1}, true},
                 {{900, 0}, 0, {50, 0}, false},
                 {{-3, -5}, 0, {1, 0}, false},
                 // A game update may lower the EXP that a level needs. The surplus then carries over, but never earns a
                 // second level.
                 {{5, 1'000'000}, 0, {6, -1}, false},
                 {{5, 7}, -4, {5, 7}, false}};
    // Reaching the maximum must not overflow: adding the largest int32_t to 10 EXP at level 50 has
    // to end just below the level's need.
    for (const auto& c : cases) {
        Player player(WithLevel(c.stored.Level, c.stored.Exp));
        auto& level = player.Get<IPlayerLevelController>();
        EXPECT_EQ(level.AddExp(c.exp), c.hasRisen) << c.stored.Level;
        EXPECT_EQ(level.Level(), c.left.Level);
        EXPECT_EQ(level.Exp(), c.left.Exp == -1 ? level.Model().Exp - 1 : c.left.Exp) << c.stored.Level;
    }
}

TEST(FirstStart, GivesEachItemOnlyOnce) {
    Player player;
    EXPECT_TRUE(player.Get<IInventory>().Has(TradeItemId("character.skin.Caleb")));
    EXPECT_EQ(player.Get<IInventory>().GetAmount(ECurrencyType::Cores),
              player.Get<ILevelModelDatabase>().Get(1)->Cores);
    EXPECT_THAT(player.Get<IPlayerWeaponsController>().Data().Weapons, ElementsAre("Weapon.Spearhead", "Weapon.FX200"));
    EXPECT_TRUE(player.Get<ILoadoutSettingsProvider>().WeaponIsEquipped(ItemId("Weapon.FX200")));
    Player next(player.Disk());
    next.EndFrame();
    // Comparing all the stored data shows that the second start neither repeats a gift nor changes
    // anything else.
    EXPECT_EQ(core::ToJson(next.Disk()), core::ToJson(player.Disk()));
}

TEST(FirstStart, ImportsProgressFromEarlierVersions) {
    StoredValues old;
    old = With(old, "PlayerProgressModel", R"({"RankLevel":7,"Wins":30})");
    old = With(old, "skin.storage", R"(["character.skin.Ranger"])");
    // Deliberately unreadable, to show that one damaged entry is skipped while the skin, the
    // weapons and the level are still imported.
    old = With(old, "skin.getprogress", "{broken");
    old = With(old, "PlayerItemsModel",
               R"({"Weapons":["Weapon.A45"],"Attachments":[],"WeaponSkins":["A45.Skin.Ember"]})");
    LogCapture log;
    Player player(old);
    EXPECT_EQ(player.Get<IPlayerLevelController>().Data(), (PlayerLevelData{7, 0}));
    EXPECT_TRUE(player.Get<IInventory>().Has(TradeItemId("character.skin.Ranger")));
    EXPECT_TRUE(player.Get<IPlayerWeaponsController>().HasAttachment(AttachmentId("A45.Skin.Ember")));
    // Every player gets the first weapon for free, and the second as the reward for level 2.
    for (const char* weapon : {"Weapon.Spearhead", "Weapon.MeleeCombatKnife"}) {
        EXPECT_TRUE(player.Get<IPlayerWeaponsController>().HasWeapon(ItemId(weapon))) << weapon;
    }
    EXPECT_EQ(log.Take().size(), 1u) << "the damaged list is logged";
}

TEST(UnlockedContent, IncludesGunfightAfterEnoughMatchesInSomeABTestGroups) {
    Player player;
    match::ABTestSettings& tests = player.Get<match::ABTestConfig>().Settings;
    // Asks anew on each call, so that it reflects the settings and statistics changed in between.
    const auto gunfight = [&] {
        return player.Get<UnlockedContentController>().GetGameModeData(game::EGameMode::Gunfight);
    };
    EXPECT_EQ(gunfight().MatchesLeft, 0) << "unlocked by level, not by matches";
    tests.BattlemenuGFBattlesUnlockActive.Value = true;
    tests.BattlemenuGFBattlesUnlockAmount.Value = 3;
    SetPlayerRounds(player.Get<storage::IStatistics>(), 1);
    // 3 matches are needed and 1 has been played, so 2 are left.
    EXPECT_EQ(gunfight().MatchesLeft, 2);
    EXPECT_TRUE(gunfight().IsLocked);
    SetPlayerRounds(player.Get<storage::IStatistics>(), 3);
    EXPECT_FALSE(gunfight().IsLocked);
}

TEST(UnlockedContent, FollowsThePlayersLevelAndIsNewUntilShown) {
    using enum ELockedContentType;
    Player player(WithLevel(2));
    // Replaces the game's table with a small one, so that the expected lists below don't depend on
    // its real content.
    auto& rows = player.Get<LockedContentConfig>().Models;
    rows = {{SoloDeathmatchMode, "", 2},        {Weapon, "Weapon.A45", 2}, {DominationMode, "", 3},
            {Ability, "Passive.Technician", 3}, {GunfightMode, "", 4},     {Weapon, "Weapon.Stinger", 5},
            {Ability, "Passive.Agility", 6}};
    for (const LevelModel& level : player.Get<ILevelModelDatabase>().Values()) {
        // The level models list their weapons too and must agree with the new rows. After this
        // loop, level 2 holds Weapon.A45, level 5 holds Weapon.Stinger and the other levels hold
        // none.
        std::vector<std::string>& weapons = const_cast<LevelModel&>(level).UnlockWeapons;
        weapons.clear();
        for (const LockedContentModel& row : rows) {
            if (row.ContentType == Weapon && row.UnlockLevel == level.Level) {
                weapons.push_back(row.ItemId);
            }
        }
    }
    auto& content = player.Get<UnlockedContentController>();
    auto& news = player.Get<NewContent>();
    EXPECT_FALSE(content.GetGameModeData(game::EGameMode::Deathmatch).IsLocked);
    EXPECT_FALSE(content.GetGameModeData(game::EGameMode::SoloDeathmatch).IsLocked);
    EXPECT_TRUE(content.GetGameModeData(game::EGameMode::Domination).IsLocked);
    EXPECT_THAT(content.GetAvailableToBuyWeapons(), ElementsAre(ItemId("Weapon.A45")))
        << "on sale early, because a rookie quest soon asks the player to buy a weapon";
    EXPECT_TRUE(news.Get().empty()) << "nothing counts as new on the first start";

    // The player starts at level 2 without EXP, so these two amounts lead exactly to level 4.
    player.Get<IPlayerLevelController>().AddExp(ExpOf(player, 2) + ExpOf(player, 3));
    EXPECT_FALSE(content.GetGameModeData(game::EGameMode::Domination).IsLocked);
    EXPECT_THAT(content.GetAvailableToBuyWeapons(), ElementsAre(ItemId("Weapon.A45")));
    const auto unlocked = news.Get();
    EXPECT_EQ(unlocked, content.GetUnlockedContent(3, 4));
    // Three rows fit levels 3 and 4: Domination, Technician and Gunfight.
    EXPECT_GT(unlocked.size(), 2u);
    EXPECT_TRUE(std::ranges::is_sorted(unlocked, {}, &LockedContentModel::UnlockLevel));
    // Reading doesn't mark anything as shown; only SetShown does.
    EXPECT_EQ(news.Get(), unlocked);
    // The argument counts from the front of the current list, so showing 1 and then all but 1
    // empties it.
    news.SetShown(1);
    EXPECT_EQ(news.Get(), std::vector(unlocked.begin() + 1, unlocked.end()));
    news.SetShown(unlocked.size() - 1);
    EXPECT_TRUE(news.Get().empty());

    player.Get<IPlayerWeaponsController>().AddWeapon(ItemId("Weapon.Stinger")); // not on sale until the next level
    // Leads from level 4 to 6, which unlocks Weapon.Stinger at 5 and Passive.Agility at 6.
    player.Get<IPlayerLevelController>().AddExp(ExpOf(player, 4) + ExpOf(player, 5));
    const auto later = content.GetUnlockedContent(5, 6);
    ASSERT_EQ(later.front().ItemId, "Weapon.Stinger");
    EXPECT_EQ(news.Get(), std::vector(later.begin() + 1, later.end()))
        << "weapons that the player already owns aren't announced";
    // Counts announced entries only. Stinger is left out as already owned, so this marks the
    // second entry of `later`, and the comparison below starts at the third.
    news.SetShown(1);
    EXPECT_EQ(news.Get(), std::vector(later.begin() + 2, later.end()));
}

TEST(UnlockedContent, IsNewIfUnlockedBeforeTheFirstVisitToTheMenu) {
    Player player;
    player.Get<IPlayerLevelController>().AddExp(ExpOf(player, 1) + ExpOf(player, 2));
    player.EndFrame();
    const auto content = player.Get<UnlockedContentController>().GetUnlockedContent(2, 3);
    EXPECT_FALSE(content.empty());
    // NewContent is first asked for after the restart, when the player is already at level 3, so
    // it can know only from stored data that levels 2 and 3 are news.
    EXPECT_EQ(Player(player.Disk()).Get<NewContent>().Get(), content);
}

TEST(Premium, AddsDaysToTheTimeLeftAndSurvivesRestarts) {
    Player player;
    auto& premium = player.Get<IPremiumAccountController>();
    EXPECT_EQ(premium.ExpModifier(), 1);
    premium.AddDays(2);
    EXPECT_EQ(premium.ExpModifier(), 2);
    premium.AddDays(30);
    player.EndFrame();
    // The division may drop a started hour: a moment after the purchase, 32 days can count as 767
    // hours instead of 768. The tolerance of 1.1 allows for this.
    EXPECT_NEAR(static_cast<double>(premium.TimeRemains() / hours(1)), 32 * 24, 1.1);

    Player next(player.Disk());
    auto& kept = next.Get<IPremiumAccountController>();
    EXPECT_EQ(kept.FinishDate(), premium.FinishDate());
    // One day more than the 32 bought, so premium has run out. The day added next must count from
    // now: counted from the old finish date, it would be over at once.
    next.Pass(days(33));
    EXPECT_FALSE(kept.IsActive());
    kept.AddDays(1);
    EXPECT_NEAR(static_cast<double>(kept.TimeRemains() / hours(1)), 24, 1.1);
    // So many days would lead past the range of dates, and premium must stay active rather than
    // wrap into the past.
    kept.AddDays(std::numeric_limits<int32_t>::max());
    EXPECT_TRUE(kept.IsActive());

    StoredValues old = player.Disk();
    old = With(old, "PremiumAccountData", R"({"FinishDate":"12/31/2026 11:59:59 PM"})");
    EXPECT_TRUE(Player(old).Get<IPremiumAccountController>().IsActive())
        << "dates in the old format are still understood";
}

} // namespace meta
