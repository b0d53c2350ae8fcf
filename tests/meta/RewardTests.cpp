/*
 * Checks how rewards reach a player's profile: direct grants with compensation for duplicates,
 * loot boxes, the daily reward, and the reward for credits gathered in a day. The tests take
 * services from a Player, and those obtained from one Player share its inventory and stored data,
 * so a change made through one service is checked through another. Time moves only when a test
 * passes it or sets the clock. Tests of chance fix the seed or compare many draws with the table.
 */
#include "core/LogCapture.h"
#include "inventory/ItemsConst.h"
#include "meta/Player.h"
#include "meta/rewards/ClockTamperGuard.h"
#include "meta/rewards/DailyReward.h"
#include "meta/rewards/LootBoxes.h"

#include <gmock/gmock.h>

#include <map>

namespace meta {

using testing::ElementsAre;
using namespace std::chrono_literals;
using std::chrono::hours;

// GiveReward returns a compensation when the item is already owned, and nothing when it was
// granted. The false results here therefore mean success, and invalid rewards throw instead.
TEST(Rewards, AreCompensatedIfAlreadyOwnedAndRejectedIfInvalid) {
    using enum ERewardType;
    Player player;
    auto& rewards = player.Get<IRewardController>();
    auto& inventory = player.Get<IInventory>();
    const auto& weapons = player.Get<IPlayerWeaponsController>();
    const auto amountOf = [&](ECurrencyType currency) { return inventory.GetAmount(currency); };

    EXPECT_FALSE(rewards.GiveReward(LootBox, inventory::ItemsConst::GoldLootBox, 2));
    EXPECT_EQ(amountOf(ECurrencyType::GoldLootBox), 2);
    EXPECT_FALSE(rewards.GiveReward(WeaponSkin, "Strip.Skin.Ember", 1));
    // The skin is already owned from the line before, but the weapon is new, so the pair is
    // granted without compensation.
    EXPECT_FALSE(rewards.GiveReward(WeaponSkinAndWeapon, "Strip.Skin.Ember", 1));
    EXPECT_TRUE(weapons.HasWeapon(ItemId("Weapon.Strip")));

    const int32_t cores = amountOf(ECurrencyType::Cores);
    int32_t paid = 0;
    // By now the player owns all four, including the character skin, which this test never
    // granted. Each must be turned into cores.
    for (const auto& [type, id] : {std::pair(WeaponSkinAndWeapon, "Strip.Skin.Ember"),
                                   {WeaponSkin, "Strip.Skin.Ember"},
                                   {Weapon, "Weapon.Strip"},
                                   {CharacterSkin, "character.skin.Caleb"}}) {
        const auto compensation = rewards.GiveReward(type, id, 1);
        ASSERT_TRUE(compensation) << id;
        EXPECT_GT(compensation->Amount, 0) << id;
        paid += compensation->Amount;
    }
    // The balance must have grown by exactly the reported amounts, so what is announced is also
    // what is paid.
    EXPECT_EQ(amountOf(ECurrencyType::Cores), cores + paid);

    // The reverse of the earlier case: the weapon is owned and the skin is missing. One new half
    // is enough for the pair to be granted without compensation.
    Player buyer;
    buyer.Get<IPlayerWeaponsController>().AddWeapon(ItemId("Weapon.Strip"));
    EXPECT_FALSE(buyer.Get<IRewardController>().GiveReward(WeaponSkinAndWeapon, "Strip.Skin.Ember", 1));
    EXPECT_TRUE(buyer.Get<IPlayerWeaponsController>().HasAttachment(AttachmentId("Strip.Skin.Ember")));

    LogCapture log;
    // A key with an unknown id is not rejected. Its amount is added as cores instead, here 2, and
    // no compensation is reported.
    EXPECT_FALSE(rewards.GiveReward(LootBoxKey, "a key to nothing", 2));
    EXPECT_EQ(amountOf(ECurrencyType::Cores), cores + paid + 2);
    for (const auto& [type, id] : {std::pair(Ability, "Hunt"),
                                   {Consumables, "Consumable.Battery"},
                                   {WeaponSkin, "no such skin"},
                                   {Weapon, "no such weapon"}}) {
        // The check and the grant must agree, so that a reward that passes the check can be given
        // later. Both throw for unsupported rewards as well as for unknown ids.
        EXPECT_THROW(rewards.CheckReward(type, id), core::Error) << id;
        EXPECT_THROW(rewards.GiveReward(type, id, 1), core::Error) << id;
    }
}

TEST(LootBoxes, AreBoughtWithKeysAndOpenedOnce) {
    Player player;
    auto& boxes = player.Get<ILootBoxController>();
    auto& inventory = player.Get<IInventory>();
    LogCapture log;
    EXPECT_FALSE(boxes.OpenLootBox(ELootBoxType::Silver));
    EXPECT_FALSE(boxes.TryBuyLootBox(ELootBoxType::Silver));
    const int32_t price = player.Get<ILootBoxModelDatabase>().Get(ELootBoxType::Silver)->Price;
    // One key short of three boxes, so whole-number division gives 2. After one purchase 2 * price
    // - 1 keys are left.
    inventory.Add(ECurrencyType::SilverKey, 3 * price - 1);
    inventory.Add(ECurrencyType::GoldLootBox, 1);
    EXPECT_EQ(boxes.CanBuyAmount(ELootBoxType::Silver), 2);
    // The total includes boxes that could be bought: the one gold box owned plus the two silver
    // ones that the keys would pay for.
    EXPECT_EQ(boxes.GetTotalLootBoxesAmount(), 3);
    EXPECT_TRUE(boxes.TryBuyLootBox(ELootBoxType::Silver));
    EXPECT_EQ(inventory.GetAmount(ECurrencyType::SilverKey), 2 * price - 1);

    int opened = 0;
    core::Lifetime subscriptions;
    boxes.OnOpenLootBox.Subscribe(subscriptions, [&] { ++opened; });
    const auto rewards = boxes.OpenLootBox(ELootBoxType::Silver);
    ASSERT_TRUE(rewards);
    // The rewards come in the fixed order left, right, center, which differs from the order in
    // which the columns appear on screen.
    EXPECT_EQ(rewards->at(0).ColumnType, EColumnType::Left);
    EXPECT_EQ(rewards->at(1).ColumnType, EColumnType::Right);
    EXPECT_EQ(rewards->at(2).ColumnType, EColumnType::Center);
    // The keys left over would still buy another box, but buying and opening are separate steps:
    // without an owned box there is nothing to open.
    EXPECT_FALSE(boxes.CanOpenLootBox(ELootBoxType::Silver));
    EXPECT_EQ(opened, 1);

    // The player gets a box and keys of another type first, so the refusals below are due to the
    // type None and not to an empty inventory.
    inventory.Add(ECurrencyType::BronzeLootBox, 1);
    inventory.Add(ECurrencyType::BronzeKey, 5);
    EXPECT_FALSE(boxes.OpenLootBox(ELootBoxType::None));
    EXPECT_FALSE(boxes.TryBuyLootBox(ELootBoxType::None));
}

// Over many boxes, the rewards in each of a box's columns match the chances in the table. Each common reward (`badLuck`
// counts them) makes rarer ones more likely next time.
TEST(LootBoxes, GiveRewardsAccordingToTheirChances) {
    constexpr int Boxes = 10'000;
    Player player;
    auto& calculator = player.Get<LootBoxRewardCalculator>();
    const LootBoxModel& box = *player.Get<ILootBoxModelDatabase>().Get(ELootBoxType::Bronze);
    for (const int32_t badLuck : {0, 3}) {
        auto& progress = player.Get<Stored<PlayerLootBoxProgressData>>().Data().Datas;
        // Old records are dropped so that each column has exactly one, with the bad luck under
        // test.
        progress.clear();
        std::map<EColumnType, float> totals;
        for (const EColumnType column : {EColumnType::Left, EColumnType::Center, EColumnType::Right}) {
            progress.push_back({ELootBoxType::Bronze, column, badLuck});
        }
        // An item's weight grows by its shift for each common reward before it. With a chance of
        // 10, a shift of 2 and a bad luck of 3 it would be 10 + 3 * 2 = 16.
        const auto chanceOf = [&](const LootBoxItemModel& item) {
            return item.Chance + static_cast<float>(badLuck) * item.Shift;
        };
        std::map<std::pair<EColumnType, ERarity>, float> expected;
        std::map<std::pair<EColumnType, ERarity>, float> drawn;
        for (const LootBoxItemModel& item : box.Items) {
            // Weights are relative to their own column, so the sum per column is needed to turn
            // them into probabilities. Items of the same rarity in a column are added together.
            totals[item.ColumnType] += chanceOf(item);
            expected[{item.ColumnType, item.Rarity}] += chanceOf(item);
        }
        for (int i = 0; i < Boxes; ++i) {
            // Drawing must leave the bad luck as it was set, or the expected shares would drift
            // during the loop. Counting is a separate step, done by UpdateChances.
            for (const LootBoxReward& reward : calculator.GetLootBoxRewards(ELootBoxType::Bronze)) {
                drawn[{reward.ColumnType, reward.Rarity}] += 1.0f / Boxes;
            }
        }
        // With 10,000 draws the standard deviation of a share is at most sqrt(0.25 / 10,000) =
        // 0.005, so the tolerance is three deviations or more. A rarity that was never drawn reads
        // as 0 from the map.
        for (const auto& [key, chance] : expected) {
            EXPECT_NEAR(drawn[key], chance / totals[key.first], 0.015f)
                << core::ToText(key.first) << " " << core::ToText(key.second) << " after " << badLuck;
        }
    }
}

TEST(LootBoxes, CountCommonRewardsUntilAnEpicOrLegendaryOne) {
    Player player;
    auto& calculator = player.Get<LootBoxRewardCalculator>();
    // Records one opened box and returns the counts in the order left, right, center. The center
    // is always rare, so its count should never move.
    const auto remember = [&](ERarity left, ERarity right) {
        LootBoxRewards rewards;
        rewards[0] = {.Rarity = left, .ColumnType = EColumnType::Left};
        rewards[1] = {.Rarity = right, .ColumnType = EColumnType::Right};
        rewards[2] = {.Rarity = ERarity::Rare, .ColumnType = EColumnType::Center};
        calculator.UpdateChances(ELootBoxType::Gold, rewards);
        return std::array{calculator.GetShiftsAmount(ELootBoxType::Gold, EColumnType::Left),
                          calculator.GetShiftsAmount(ELootBoxType::Gold, EColumnType::Right),
                          calculator.GetShiftsAmount(ELootBoxType::Gold, EColumnType::Center)};
    };
    // A common reward adds one, a rare one leaves the count alone, and an epic or legendary one
    // resets it. The left column thus goes 1, 2, 0 and the right one 1, 1, 0.
    EXPECT_EQ(remember(ERarity::Common, ERarity::Common), (std::array{1, 1, 0}));
    EXPECT_EQ(remember(ERarity::Common, ERarity::Rare), (std::array{2, 1, 0}));
    EXPECT_EQ(remember(ERarity::Epic, ERarity::Legendary), (std::array{0, 0, 0}));
    // Counts are kept per box type, so the gold boxes above must not affect the bronze one.
    EXPECT_EQ(calculator.GetShiftsAmount(ELootBoxType::Bronze, EColumnType::Left), 0);

    // The count is already at the largest integer, where adding one would overflow. It must end at
    // the limit of 1000, and the columns without a record count from 0.
    player.Get<Stored<PlayerLootBoxProgressData>>().Data().Datas = {
        {ELootBoxType::Gold, EColumnType::Left, std::numeric_limits<int32_t>::max()}};
    EXPECT_EQ(remember(ERarity::Common, ERarity::Rare), (std::array{1000, 0, 0})) << "a damaged record is clamped";
}

TEST(LootBoxes, GiveTheSameRewardsForTheSameSeed) {
    const auto open = [](int32_t seed) {
        Player player;
        player.Get<IInventory>().Add(ECurrencyType::GoldLootBox, 5);
        // Seeded after the player is built and just before opening, so random numbers used during
        // the setup cannot shift the sequence.
        core::SeedProcess(seed);
        std::string all;
        for (int i = 0; i < 5; ++i) {
            const auto rewards = player.Get<ILootBoxController>().OpenLootBox(ELootBoxType::Gold);
            for (const LootBoxReward& reward : rewards.value()) {
                all += reward.ToText();
            }
        }
        return all;
    };
    EXPECT_EQ(open(7), open(7));
    EXPECT_NE(open(7), open(8));
}

TEST(LootBoxes, SkipInvalidRewardsAndRejectEmptyColumns) {
    Player player;
    const auto& rewards = player.Get<IRewardController>();
    // A copy, so that the entries can be spoiled without touching the player's own database.
    LootBoxesDatabaseAsset wrong = player.Get<LootBoxesDatabaseAsset>();
    // Abilities are rejected by the reward controller, so this one item is left out and the rest
    // of the box stays usable.
    wrong.Models[0].Items[0].RewardType = ERewardType::Ability;
    const LootBoxModelDatabase boxes(wrong, rewards);
    EXPECT_EQ(boxes.Get(wrong.Models[0].LootBoxType)->Items.size(), wrong.Models[0].Items.size() - 1);
    EXPECT_EQ(boxes.Get(wrong.Models[1].LootBoxType)->Items.size(), wrong.Models[1].Items.size());
    // A box with no items in one column could not fill its three rewards, so building the database
    // has to fail at once.
    std::erase_if(wrong.Models[1].Items, [](const auto& item) { return item.ColumnType == EColumnType::Right; });
    EXPECT_THROW(LootBoxModelDatabase(wrong, rewards), core::ArgumentError);
}

TEST(DailyReward, IsDueADayAfterThePreviousOne) {
    Player player;
    auto& daily = player.Get<IDailyRewardController>();
    EXPECT_FALSE(daily.TakeReward()) << "not before the first match";
    // One finished round is the condition for the first reward.
    SetPlayerRounds(player.Get<storage::IStatistics>(), 1);
    const auto next = [&] { return daily.GetCurrentReward().Id; };
    EXPECT_EQ(next(), "11");
    EXPECT_TRUE(daily.TakeReward());
    // The current reward moves on as soon as one is taken, even though the next cannot be taken
    // for a day.
    EXPECT_EQ(next(), "12");
    const int32_t cores = player.Get<IInventory>().GetAmount(ECurrencyType::Cores);
    EXPECT_FALSE(daily.TakeReward());
    player.Pass(hours(24) - 2s);
    EXPECT_FALSE(daily.TakeReward());
    EXPECT_EQ(next(), "12");
    EXPECT_EQ(player.Get<IInventory>().GetAmount(ECurrencyType::Cores), cores);

    const size_t days = player.Get<DailyRewardDatabaseAsset>().Models.size();
    // The list starts with the reward taken above, so taken[n] is the reward n places after the
    // first. The loop goes one past the number of rewards in order to see the sequence wrap round.
    std::vector<std::string> taken{"11"};
    while (taken.size() <= days) {
        player.Pass(hours(72)); // rewards continue in order after missed days
        taken.push_back(daily.TakeReward().value().Reward.Id);
    }
    // The eighth reward begins the second group of seven.
    EXPECT_EQ(taken[7], "21");
    EXPECT_EQ(taken[days], "11") << "starts again after the last one";
    // Changes reach the disk at the end of a frame, so this must come before the disk is read. The
    // wrap-around took reward 11 last, hence 12 is next.
    player.EndFrame();
    EXPECT_EQ(Player(player.Disk()).Get<IDailyRewardController>().GetCurrentReward().Id, "12");
}

TEST(DailyReward, IsDueByTheSameTimeTheNextDayEvenIfTheClockChanges) {
    // The reward is taken at 9:00 UTC. On 28 March that is 10:00 local time, and 10:00 the next
    // day is already summer time, which is 8:00 UTC or 23 hours later. In October the same
    // reckoning gives 25 hours.
    const struct {
        const char* name;
        std::chrono::sys_days start;
        int hoursSet; // by how much the clock is changed right after a reward
        int hoursUntilNext;
    } cases[] = {
        {"no change", std::chrono::year(2026) / 5 / 1, 0, 24},
        {"clock set a day forward", std::chrono::year(2026) / 5 / 1, 24, 0},
        {"clock set a year back", std::chrono::year(2026) / 5 / 1, -24 * 365, 24},
        {"summer time begins", std::chrono::year(2026) / 3 / 28, 0, 23},
        {"summer time ends", std::chrono::year(2026) / 10 / 24, 0, 25},
    };
    const char* zone = std::getenv("TZ");
    // Copied into a string, because the pointer from getenv may stop being valid once setenv
    // changes the variable.
    const std::string before = zone ? zone : "";
    // Central European rules written out in full, so the result depends neither on the machine's
    // zone nor on its time zone files.
    setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", 1);
    tzset();
    for (const auto& night : cases) {
        Player player;
        SetPlayerRounds(player.Get<storage::IStatistics>(), 1);
        auto& clock = player.Get<core::IDateTimeProvider>();
        auto& daily = player.Get<IDailyRewardController>();
        clock.SetServerDate(night.start + hours(9));
        EXPECT_TRUE(daily.TakeReward()) << night.name;
        clock.SetServerDate(night.start + hours(9 + night.hoursSet));
        // Tells the guard that a server time has arrived, so it can deal with the jump. After a
        // year back, the wait must be a day from the new time and not a year and a day.
        player.Get<ClockTamperGuard>().OnServerTimeReady();
        if (night.hoursUntilNext > 0) {
            EXPECT_FALSE(daily.RewardIsAvailable()) << night.name;
            // Checks a minute before the reward is due and, after another two minutes, a minute
            // past it.
            player.Pass(hours(night.hoursUntilNext) - 60s);
            EXPECT_FALSE(daily.TakeReward()) << night.name;
            player.Pass(120s);
        }
        EXPECT_TRUE(daily.TakeReward()) << night.name;
    }
    // The time zone belongs to the whole process, so it is put back for the tests that run later.
    before.empty() ? unsetenv("TZ") : setenv("TZ", before.c_str(), 1);
    tzset();
}

TEST(AccumulativeReward, PaysEachRewardOnceADay) {
    Player player;
    // Each row holds a currency, an amount and the credits needed for it.
    const AccLootBoxesDatabaseAsset marks{
        {{ECurrencyType::Cores, 1, 30}, {ECurrencyType::Cores, 10, 60}, {ECurrencyType::Cores, 100, 100}}};
    auto& inventory = player.Get<IInventory>();
    Stored<PlayerAccRewardData> stored(player.Get<storage::IDataService>(), PlayerAccRewardData::StoreKey);
    AccumulativeRewardController rewards(marks, stored, inventory, player.Get<core::IDateTimeProvider>());
    const auto paid = [&] {
        const int32_t before = inventory.GetAmount(ECurrencyType::Cores);
        rewards.AddCredits(25);
        return inventory.GetAmount(ECurrencyType::Cores) - before;
    };
    // The calls must run in this order, which braces guarantee. The credits go 25, 50, 75, 100,
    // 125 and pass the marks 30, 60 and 100 on the second, third and fourth call; the fifth finds
    // nothing left to pay.
    EXPECT_THAT((std::array{paid(), paid(), paid(), paid(), paid()}), ElementsAre(0, 1, 10, 100, 0));
    player.Pass(hours(24));
    // A new day clears the credits as well as the record of paid marks, so the mark at 30 pays
    // again at 50 credits.
    EXPECT_EQ(rewards.Credits(), 0);
    EXPECT_THAT((std::array{paid(), paid()}), ElementsAre(0, 1));
}

} // namespace meta
