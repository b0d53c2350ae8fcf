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
        EXPECT_GT(progress.levels[level], 0.6 * hours) << level;
        EXPECT_LT(progress.levels[level], 1.3 * hours + 0.1) << level;
    }
    EXPECT_NEAR(progress.firstWeapon, 0.5, 0.3);
    EXPECT_LT(progress.longestWait, 45 / 60.0) << "the longest time without anything new";
    EXPECT_LT(progress.boughtAll, 0.95);
    EXPECT_GT(progress.quests, 0.75 * progress.questsGiven) << "most daily quests fit into an hour of play";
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
            rewards.GiveReward(item.RewardType, item.ItemId, 1);
            EXPECT_FALSE(item.ColumnType != meta::EColumnType::Left && item.RewardType == meta::ERewardType::Cores)
                << "only the first reward may be money";
        }
    }
    // The price of one unit in the shop, in Cores.
    const std::map<meta::ECurrencyType, double> prices{{meta::ECurrencyType::Cores, 1},
                                                       {meta::ECurrencyType::BronzeKey, 40},
                                                       {meta::ECurrencyType::SilverKey, 100},
                                                       {meta::ECurrencyType::GoldKey, 240}};
    const auto wealth = [&] {
        double sum = 0;
        for (const auto& [currency, price] : prices) {
            sum += price * inventory.GetAmount(currency);
        }
        return sum;
    };
    for (const auto kind : {meta::ELootBoxType::Bronze, meta::ELootBoxType::Silver, meta::ELootBoxType::Gold}) {
        inventory.Add(meta::LootBoxToCurrency(kind), Boxes);
        const double before = wealth();
        for (int i = 0; i < Boxes; ++i) {
            player.Get<meta::ILootBoxController>().OpenLootBox(kind);
        }
        const double keys = 5 * prices.at(meta::LootBoxToKeyCurrency(kind));
        EXPECT_LT((wealth() - before) / Boxes, 0.8 * keys) << core::ToText(kind);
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
                progress = {{box.LootBoxType, column, inARow}};
                float epic = 0;
                for (const meta::LootBoxItemModel& item : calculator.GetChances(box.LootBoxType, column)) {
                    epic += item.Rarity >= inventory::ERarity::Epic ? item.Chance : 0;
                }
                EXPECT_GT(epic, last - 0.01f) << core::ToText(box.LootBoxType) << " " << core::ToText(column)
                                              << " after " << inARow << " common rewards";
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
                const float steps = -item.Chance / item.Shift;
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
        if (const float inMatch = QuestProgressInMatch(quest.Id); inMatch > 0) {
            EXPECT_LE(static_cast<float>(quest.Goal) / inMatch, 5) << quest.Id;
        }
    }
}

TEST(Quests, OfferVariedDailyQuestsEvenToNewPlayers) {
    meta::Player player;
    auto& quests = player.Get<meta::QuestEntityController>();
    quests.SetRookieQuestsCompleted(true);
    std::map<int32_t, std::set<std::string>> drawn;
    for (int i = 0; i < 100; ++i) {
        player.Get<meta::DailyQuestGiver>().ResetQuestsCheat();
        for (const auto& quest : quests.All()) {
            drawn[quest->Index].insert(quest->QuestModel.LocalizationKey);
        }
    }
    ASSERT_EQ(drawn.size(), 3u);
    for (const auto& [index, texts] : drawn) {
        EXPECT_GE(texts.size(), 3u) << index;
    }
}

} // namespace content
