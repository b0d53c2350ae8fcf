#include "content/Quests.h"

#include "inventory/ItemsConst.h"

namespace content {

namespace {

using inventory::EDamageType;
using inventory::EItemType;
using inventory::EWeaponType;
using meta::ERewardType;
using meta::QuestModel;
using enum meta::EQuestControllerKind;
using enum game::EGameMode;
namespace ItemsConst = inventory::ItemsConst;

struct Reward {
    ERewardType type;
    const char* itemId;
    int32_t amount;
};

struct RookieQuest {
    const char* id; // stored with the player's progress, so it must stay the same even if the order changes
    Reward reward;
    QuestModel task;
};

/// Each quest introduces another part of the game. The rewards of the first quests help with what the next quest asks
/// for.
const std::vector<RookieQuest>& RookieQuests() {
    using enum ERewardType;
    static const std::vector<RookieQuest> quests = {
        {"Rookie1.FirstWin", {LootBox, ItemsConst::BronzeLootBox, 1}, {.ControllerKind = GameOver, .IsOnlyWin = true}},
        {"Rookie2.OpenLootBox", {Cores, "", 150}, {.ControllerKind = OpenLootBox}},
        {"Rookie4.UnlockWeapon", {WeaponSkin, "FX200.Skin.Midnight", 1}, {.ControllerKind = UnlockWeapon}},
        {"Rookie5.WeaponSkinChange", {LootBoxKey, ItemsConst::SilverKey, 2}, {.ControllerKind = WeaponSkinChange}},
        {"Rookie3.Kills", {Cores, "", 150}, {.Goal = 15, .ControllerKind = Kills}},
        {"Rookie6.Domination", {Cores, "", 150}, {.ControllerKind = GameOver, .GameMode = Domination}},
        {"Rookie7.AbilityActivate",
         {LootBoxKey, ItemsConst::SilverKey, 3},
         {.Goal = 3, .ControllerKind = AbilityActivate}},
        {"Rookie8.LoadoutSettings", {WeaponSkinAndWeapon, "Strip.Skin.Ember", 1}, {.ControllerKind = LoadoutSettings}},
    };
    return quests;
}

struct DailyQuest {
    const char* name;
    int32_t goal;
    float inMatch; // average progress per match; 0 if it depends on the result of the match or on the menu
    QuestModel task;
};

/// A kind of daily quest. Players get one quest of each kind every day.
struct DailyKind {
    meta::EQuestDifficulty difficulty;
    Reward reward;
    int32_t resetPrice;
    std::vector<DailyQuest> quests;
};

const std::vector<DailyKind>& DailyKinds() {
    using enum meta::EQuestDifficulty;
    using meta::ECurrencyType;
    static const std::vector<DailyKind> kinds = {
        // Quests that are completed by playing normally
        {Difficulty1,
         {ERewardType::Cores, "", 30},
         10,
         {{"Kills", 20, 7, {.ControllerKind = Kills}},
          {"Assists", 18, 7, {.ControllerKind = Assists}},
          {"Damage", 3000, 1200, {.ControllerKind = DealDamage, .DamageTypes = {EDamageType::Ballistic}}},
          {"Matches", 3, 0, {.ControllerKind = GameOver}},
          {"Health",
           3,
           1.1f,
           {.ControllerKind = ItemPickUp,
            .ItemId = ItemsConst::HealthDrop.ToText(),
            .ItemType = EItemType::Consumable}},
          {"Ammunition", 2, 0.5f, {.ControllerKind = ItemPickUp, .ItemType = EItemType::Ammunition}},
          {"Cores", 150, 0, {.ControllerKind = CollectCurrency, .CurrencyType = ECurrencyType::Cores}},
          {"BronzeKeys", 5, 0, {.ControllerKind = CollectCurrency, .CurrencyType = ECurrencyType::BronzeKey}},
          {"LootBox", 2, 0, {.ControllerKind = OpenLootBox}},
          // Players get only one quest from each list per day. Hunt and Shield share a list, because players can only
          // equip one of these abilities.
          {"Hunt", 10, 4, {.ControllerKind = AbilityActivate, .AbilityId = "Hunt"}},
          {"Shield", 10, 4, {.ControllerKind = AbilityActivate, .AbilityId = "Shield"}}}},
        // Quests that require a certain weapon or mode
        {Difficulty2,
         {ERewardType::Cores, "", 50},
         15,
         {{"Pistol", 8, 3, {.ControllerKind = Kills, .WeaponType = EWeaponType::Pistol}},
          {"Rifle", 12, 5, {.ControllerKind = Kills, .WeaponType = EWeaponType::Rifle}},
          {"Shotgun", 10, 4, {.ControllerKind = Kills, .WeaponType = EWeaponType::Shotgun}},
          // Melee and Blows share a list, so that players never get both on the same day: they ask for the same thing.
          {"Melee", 3, 1, {.ControllerKind = Kills, .WeaponType = EWeaponType::Melee}},
          {"Blows", 200, 80, {.ControllerKind = DealDamage, .DamageTypes = {EDamageType::Contact}}},
          {"Domination", 2, 0, {.ControllerKind = GameOver, .GameMode = Domination}},
          {"Gunfight", 3, 0, {.ControllerKind = GameOver, .GameMode = Gunfight}},
          {"SoloDeathmatch", 2, 0, {.ControllerKind = GameOver, .GameMode = SoloDeathmatch}},
          {"DominationKills", 18, 10, {.ControllerKind = Kills, .GameMode = Domination}},
          {"SoloDeathmatchKills", 10, 5.5f, {.ControllerKind = Kills, .GameMode = SoloDeathmatch}}}},
        // Quests for ambitious players
        {Difficulty3,
         {ERewardType::LootBoxKey, ItemsConst::BronzeKey, 2},
         25,
         {{"KillStreak3", 2, 1, {.ControllerKind = Kills, .KillStreak = 3}},
          {"KillStreak4", 1, 0.2f, {.ControllerKind = Kills, .KillStreak = 4}},
          {"MultiKills2", 2, 0.8f, {.ControllerKind = Kills, .MultiKills = 2}},
          {"MatchAssists", 10, 7, {.IsCumulative = false, .ControllerKind = Assists}},
          {"Wins", 2, 0, {.ControllerKind = GameOver, .IsOnlyWin = true}},
          {"DominationWins", 2, 0, {.ControllerKind = GameOver, .GameMode = Domination, .IsOnlyWin = true}},
          {"GunfightWins", 2, 0, {.ControllerKind = GameOver, .GameMode = Gunfight, .IsOnlyWin = true}},
          {"MatchKills", 10, 7, {.IsCumulative = false, .ControllerKind = Kills}},
          {"MatchDamage",
           1600,
           1200,
           {.IsCumulative = false, .ControllerKind = DealDamage, .DamageTypes = {EDamageType::Ballistic}}}}},
    };
    return kinds;
}

void SetReward(QuestModel& model, const Reward& reward) {
    model.RewardType = reward.type;
    model.RewardItemId = reward.itemId;
    model.RewardAmount = reward.amount;
}

std::string DailyId(const DailyQuest& quest) {
    return core::Format("Daily.{0}", quest.name);
}

} // namespace

meta::QuestsDatabaseAsset Quests() {
    meta::QuestsDatabaseAsset asset;
    for (const RookieQuest& quest : RookieQuests()) {
        QuestModel& model = asset.Models.emplace_back(quest.task);
        model.Id = quest.id;
        model.LocalizationKey = "Rookie" + model.Id.substr(model.Id.find('.'));
        SetReward(model, quest.reward);
    }
    for (const DailyKind& kind : DailyKinds()) {
        for (const DailyQuest& quest : kind.quests) {
            QuestModel& model = asset.Models.emplace_back(quest.task);
            model.Id = model.LocalizationKey = DailyId(quest);
            model.Goal = quest.goal;
            model.Difficulty = kind.difficulty;
            model.ResetPrice = kind.resetPrice;
            model.QuestGiverKind = meta::EQuestGiverKind::Daily;
            SetReward(model, kind.reward);
        }
    }
    return asset;
}

meta::DailyQuestSettings DailyQuests() {
    meta::DailyQuestSettings settings;
    for (const DailyKind& kind : DailyKinds()) {
        settings._difficultiesBunches.push_back({{kind.difficulty}});
    }
    return settings;
}

bool IsQuestReward(const std::string& itemId) {
    return std::ranges::any_of(RookieQuests(), [&](const RookieQuest& quest) { return quest.reward.itemId == itemId; });
}

float QuestProgressInMatch(const std::string& questId) {
    for (const DailyKind& kind : DailyKinds()) {
        for (const DailyQuest& quest : kind.quests) {
            if (DailyId(quest) == questId) {
                return quest.inMatch;
            }
        }
    }
    return 0;
}

} // namespace content
