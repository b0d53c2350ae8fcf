/*
 * Checks the balance of the game's economy by simulating play on the real configuration data and
 * measuring the outcome. One test plays 150 hours with an average skill profile and compares the
 * pace with goals. The others build a fresh meta::Player, drive its loot box and quest services,
 * or check levels, quests and boxes for values that contradict each other. Failure messages mostly
 * name the data file to change, so limits here and data there have to be tuned together.
 */
#include "content/Levels.h"
#include "content/Progress.h"
#include "content/Quests.h"
#include "content/Shop.h"
#include "core/config/ConsoleConfigReader.h"
#include "core/config/DataFolder.h"
#include "core/random/RandomProvider.h"
#include "meta/Player.h"
#include "meta/quests/QuestGivers.h"
#include "meta/rewards/RewardController.h"

#include <set>

namespace content {

TEST(Progress, IsQuickAtFirstAndLastsForMonths) {
    core::ConsoleConfigReader records(core::DataPath("Configs"));
    Progress progress = Play(records, SkillProfiles[1], 150);
    const struct {
        int32_t level;
        double hours;
    } goals[] = {{5, 0.5}, {10, 2}, {20, 7}, {50, 60}};
    for (const auto& [level, hours] : goals) {
        const std::string advice = core::Format("An average player reaches level {0} after {1:F1} hours. Change Exp in "
                                                "LevelModels.json, or Amount in SourceExperience.json.",
                                                level, progress.levels[level]);
        // The range is relative to the goal, with 0.1 hours of extra room at the top that matters
        // mainly for early levels. Level 5 has a goal of 0.5 hours and must be reached after more
        // than 0.3 and less than 0.75 hours; level 50 may take from 36 to 78.1.
        EXPECT_GT(progress.levels[level], 0.6 * hours) << advice;
        EXPECT_LT(progress.levels[level], 1.3 * hours + 0.1) << advice;
    }
    EXPECT_NEAR(progress.firstWeapon, 0.5, 0.3)
        << "The hours until an average player buys a weapon depend on Price in InventoryDatabase_Default.json (Items), "
           "and on RewardSettings in GameSettings.json.";
    EXPECT_LT(progress.longestWait, 1)
        << "An average player waits for more than an hour for a new level, crate or purchase. Lower prices or Exp in "
           "LevelModels.json, or raise rewards (RewardSettings in GameSettings.json).";
    EXPECT_LT(progress.boughtAll, 0.95)
        << "An average player can buy almost everything in 150 hours. Raise prices, or lower rewards (RewardSettings "
           "in GameSettings.json).";
    EXPECT_GT(progress.quests, 0.75 * progress.questsGiven)
        << "An average player can't complete most daily quests in an hour. Lower Goal in Quests.json.";
}

TEST(LootBoxes, PayLessThanTheyCostOnceAPlayerOwnsEverything) {
    constexpr int Boxes = 2000;
    meta::Player player;
    auto& inventory = player.Get<meta::IInventory>();
    auto& rewards = player.Get<meta::IRewardController>();
    for (const meta::LootBoxModel& box : LootBoxes().Models) {
        for (const meta::LootBoxItemModel& item : box.Items) {
            EXPECT_FALSE(item.ItemId == "Strip.Skin.Ember" || item.ItemId == "FX200.Skin.Midnight")
                << "reserved for the first quests";
            // Hands out the contents of all boxes first, so that the boxes opened below meet a
            // player who already has them. Currency given here doesn't distort the result, because
            // wealth is first read later.
            rewards.GiveReward(item.RewardType, item.ItemId, 1);
            EXPECT_FALSE(item.ColumnType != meta::EColumnType::Left && item.RewardType == meta::ERewardType::Cores)
                << "only the first reward may be money";
        }
    }
    // The price of one unit in the shop, in Cores.
    const auto keyPrice = [&](const char* pack) {
        const meta::Product& product = *player.Get<meta::IProductDatabase>().Get(meta::ProductId(pack));
        // The cast keeps fractions: ten keys for 95 Cores are worth 9.5 each, not 9. The pack's
        // first outcome must be the keys, since its quantity is the divisor.
        return static_cast<double>(product.GetPriceWithDiscount()) / product.Outcome.at(0).Quantity;
    };
    const std::map<meta::ECurrencyType, double> prices{{meta::ECurrencyType::Cores, 1},
                                                       {meta::ECurrencyType::BronzeKey, keyPrice("pack.keys.Bronze")},
                                                       {meta::ECurrencyType::SilverKey, keyPrice("pack.keys.Silver")},
                                                       {meta::ECurrencyType::GoldKey, keyPrice("pack.keys.Gold")}};
    // Values Cores and keys together, so a box that pays in keys counts as much as one that pays
    // in Cores. With 100 Cores and 3 keys worth 9.5 each, the sum is 128.5.
    const auto wealth = [&] {
        double sum = 0;
        for (const auto& [currency, price] : prices) {
            sum += price * inventory.GetAmount(currency);
        }
        return sum;
    };
    for (const auto kind : {meta::ELootBoxType::Bronze, meta::ELootBoxType::Silver, meta::ELootBoxType::Gold}) {
        // The boxes are added before wealth is read, so the stock itself can't count as a gain.
        inventory.Add(meta::LootBoxToCurrency(kind), Boxes);
        const double before = wealth();
        for (int i = 0; i < Boxes; ++i) {
            player.Get<meta::ILootBoxController>().OpenLootBox(kind);
        }
        const int32_t keys = player.Get<meta::ILootBoxModelDatabase>().Get(kind)->Price;
        // Compares the average gain per box with 80% of its price in keys, converted to Cores. If
        // a box costs 5 keys worth 10 Cores each, it must return less than 40 on average, or 80000
        // over the 2000 boxes. The large number of boxes evens out lucky draws.
        EXPECT_LT((wealth() - before) / Boxes, 0.8 * keys * prices.at(meta::LootBoxToKeyCurrency(kind)))
            << "LootBoxes.json: a " << core::ToText(kind) << " box pays too much, in Cores. It must return less than "
            << "80% of its price, or players could open boxes forever. Lower Amount, or raise Price.";
    }
}

TEST(LootBoxes, NeverLowerTheChanceOfEpicRewardsAfterACommonOne) {
    constexpr int32_t MaxInARow = 30;
    meta::Player player;
    const auto& calculator = player.Get<meta::LootBoxRewardCalculator>();
    auto& progress = player.Get<meta::Stored<meta::PlayerLootBoxProgressData>>().Data().Datas;
    for (const meta::LootBoxModel& box : LootBoxes().Models) {
        for (const auto column : {meta::EColumnType::Left, meta::EColumnType::Center, meta::EColumnType::Right}) {
            float last = 0;
            for (int32_t inARow = 0; inARow <= MaxInARow; ++inARow) {
                // Replaces the player's whole stored progress with a single entry, so that no
                // streak from another column or box remains when the chances are calculated.
                progress = {{box.LootBoxType, column, inARow}};
                float epic = 0;
                for (const meta::LootBoxItemModel& item : calculator.GetChances(box.LootBoxType, column)) {
                    epic += item.Rarity >= inventory::ERarity::Epic ? item.Chance : 0;
                }
                // Each total is compared with the one for a streak shorter by one, and 0.01
                // absorbs rounding. If Epic and rarer rewards add up to 12 after four common ones,
                // they must exceed 11.99 after five. A column without such rewards stays at 0 and
                // passes.
                EXPECT_GT(epic, last - 0.01f)
                    << "LootBoxes.json: the total chance of Epic rewards in the column " << core::ToText(column)
                    << " of the " << core::ToText(box.LootBoxType) << " box must not fall after " << inARow
                    << " common rewards. Change Chance or Shift.";
                last = epic;
            }
        }
    }
}

TEST(LootBoxes, CommonRewardsOfAColumnBecomeImpossibleAtTheSameTime) {
    for (const meta::LootBoxModel& box : LootBoxes().Models) {
        std::map<meta::EColumnType, float> stepsLeft;
        for (const meta::LootBoxItemModel& item : box.Items) {
            if (item.Rarity == inventory::ERarity::Common) {
                // Solves Chance + steps * Shift = 0, the number of shifts until the chance is used
                // up. A chance of 60 with a shift of -3 gives 20 steps, and so does 30 with -1.5,
                // so these two may share a column.
                const float steps = -item.Chance / item.Shift;
                // emplace doesn't overwrite, so this yields the steps of the column's first common
                // item, and later items are compared with that one. The map is new for each box,
                // so boxes may differ.
                const float first = stepsLeft.emplace(item.ColumnType, steps).first->second;
                EXPECT_NEAR(steps, first, 0.01f) << core::ToText(box.LootBoxType) << " " << item.ItemId;
            }
        }
    }
}

TEST(Levels, ReferOnlyToExistingItems) {
    meta::Player player;
    const auto& abilities = player.Get<inventory::IAbilityItemsDatabase>();
    const auto& passives = player.Get<inventory::IPassiveAbilityItemsDatabase>();
    for (const meta::LevelModel& level : Levels().LevelModels) {
        for (const std::string& id : level.Abilities) {
            // An ability may be active or passive, and these live in separate databases, so a hit
            // in either is enough.
            EXPECT_TRUE(abilities.Has(inventory::AbilityId(id)) || passives.Has(inventory::AbilityId(id))) << id;
        }
        for (const auto* list : {&level.UnlockWeapons, &level.RewardWeapons, &level.Consumables}) {
            for (const std::string& id : *list) {
                EXPECT_TRUE(player.Get<inventory::IItemsDatabase>().Has(inventory::ItemId(id))) << id;
            }
        }
    }
}

TEST(Quests, TakeAnAveragePlayerFiveMatchesAtMost) {
    for (const meta::QuestModel& quest : Quests().Models) {
        // Quests without progress in the simulated match are skipped, which also avoids a division
        // by zero. At 5 points per match, a goal of 25 just passes and a goal of 26 fails with 5.2
        // matches; integer division would hide that.
        if (const float inMatch = QuestProgressInMatch(quest.Id); inMatch > 0) {
            EXPECT_LE(static_cast<float>(quest.Goal) / inMatch, 5) << quest.Id;
        }
    }
}

TEST(Quests, OfferVariedDailyQuestsEvenToNewPlayers) {
    meta::Player player;
    auto& quests = player.Get<meta::QuestEntityController>();
    // Set before the first draw, so that all 100 draws start from the same state.
    quests.SetRookieQuestsCompleted(true);
    std::map<int32_t, std::set<std::string>> drawn;
    for (int i = 0; i < 100; ++i) {
        player.Get<meta::DailyQuestGiver>().ResetQuestsCheat();
        for (const auto& quest : quests.All()) {
            // Groups the quests by their daily slot. The set counts a text once however often it
            // is drawn, so its size is the number of different quests seen there.
            drawn[quest->Index].insert(quest->QuestModel.LocalizationKey);
        }
    }
    // Without this, a giver that hands out nothing would pass, because the loop below would have
    // nothing to check.
    ASSERT_FALSE(drawn.empty());
    for (const auto& [index, texts] : drawn) {
        EXPECT_GE(texts.size(), 3u) << "DailyQuestSettings.json: daily quest " << index + 1
                                    << " needs difficulties with at least three different quests in Quests.json.";
    }
}

} // namespace content
