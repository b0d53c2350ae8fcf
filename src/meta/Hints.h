/*
 * Defines the menu's hints and the records that keep what the player has done with them, with the
 * tutorial and with new content. The records are plain data without logic, and those with a
 * StoreKey are bound through BindStored, which saves each under that key. The Boost.Describe
 * macros let generic code go through members and enumerators by name, so each list has to be kept
 * in step with its type.
 */
#pragma once

#include <boost/describe.hpp>

#include <cstdint>
#include <string>
#include <vector>

// Saved data about the menu's hints, the tutorial, and content that is new to the player.

namespace meta {

/// Hints that together explain one feature.
enum class EHangarTooltipGroup {
    // The gaps leave room for a new group without changing existing values. The values don't match
    // those of EHangarTooltipType, so the enums can't be cast to each other: EquipAbility is 25
    // here, which is EquipItem2ArsenalBtn there.
    None = 0,
    BattleButton = 5,
    TakeFirstRookieQuestReward = 10,
    EquipWeapon = 15,
    EquipWeaponGoBattle = 17,
    LootBox = 20,
    EquipAbility = 25,
    EquipAbilityGoBattle = 27,
    EquipWeaponSkin = 30,
    EquipWeaponSkinGoBattle = 32,
    UpgradeWeapon = 35,
    TakeRookieQuestReward = 40,
    TakeDailyQuestReward = 45
};
// An enumerator left out of this list still compiles, but code that uses the description can't see
// it.
BOOST_DESCRIBE_ENUM(EHangarTooltipGroup, None, BattleButton, TakeFirstRookieQuestReward, EquipWeapon,
                    EquipWeaponGoBattle, LootBox, EquipAbility, EquipAbilityGoBattle, EquipWeaponSkin,
                    EquipWeaponSkinGoBattle, UpgradeWeapon, TakeRookieQuestReward, TakeDailyQuestReward)

enum class EHangarTooltipType {
    // Enumerators with a common prefix carry a step number in their names, and their values rise
    // in the same order, as from EquipAbility1LoadoutBtn, 70, to EquipAbility5BattleBtn, 90.
    None = 0,
    BattleButton = 1,
    TakeFirstRookieQuestReward = 10,
    EquipItem1LoadoutBtn = 20,
    EquipItem2ArsenalBtn = 25,
    EquipItem3SelectItem = 30,
    EquipItem4EquipBtn = 35,
    EquipItem5BackBtn = 38,
    EquipItem6BattleBtn = 40,
    LootBox1WindowButton = 50,
    LootBox2OpenButton = 60,
    EquipAbility1LoadoutBtn = 70,
    EquipAbility2AbilityBtn = 75,
    EquipAbility3EquipBtn = 85,
    EquipAbility4BackBtn = 88,
    EquipAbility5BattleBtn = 90,
    EquipWeaponSkin1LoadoutBtn = 100,
    EquipWeaponSkin2ArsenalBtn = 105,
    EquipWeaponSkin3SelectWeapon = 110,
    EquipWeaponSkin4ModulesBtn = 115,
    EquipWeaponSkin5SelectSkin = 120,
    EquipWeaponSkin6EquipBtn = 125,
    EquipWeaponSkin7BackBtn = 130,
    EquipWeaponSkin8ArsenalBackBtn = 135,
    EquipWeaponSkin9BattleBtn = 140,
    UpgradeWeapon1LoadoutBtn = 150,
    UpgradeWeapon2ArsenalBtn = 155,
    UpgradeWeapon3UpgradeWindowBtn = 160,
    UpgradeWeapon4UpgradeWeaponBtn = 165,
    TakeRookieQuestReward1LobbyBtn = 180,
    TakeRookieQuestReward2RewardBtn = 185,
    TakeDailyQuestReward1LobbyBtn = 200,
    TakeDailyQuestReward2QuestsWnd = 205,
    TakeDailyQuestReward3RewardBtn = 210
};
BOOST_DESCRIBE_ENUM(EHangarTooltipType, None, BattleButton, TakeFirstRookieQuestReward, EquipItem1LoadoutBtn,
                    EquipItem2ArsenalBtn, EquipItem3SelectItem, EquipItem4EquipBtn, EquipItem5BackBtn,
                    EquipItem6BattleBtn, LootBox1WindowButton, LootBox2OpenButton, EquipAbility1LoadoutBtn,
                    EquipAbility2AbilityBtn, EquipAbility3EquipBtn, EquipAbility4BackBtn, EquipAbility5BattleBtn,
                    EquipWeaponSkin1LoadoutBtn, EquipWeaponSkin2ArsenalBtn, EquipWeaponSkin3SelectWeapon,
                    EquipWeaponSkin4ModulesBtn, EquipWeaponSkin5SelectSkin, EquipWeaponSkin6EquipBtn,
                    EquipWeaponSkin7BackBtn, EquipWeaponSkin8ArsenalBackBtn, EquipWeaponSkin9BattleBtn,
                    UpgradeWeapon1LoadoutBtn, UpgradeWeapon2ArsenalBtn, UpgradeWeapon3UpgradeWindowBtn,
                    UpgradeWeapon4UpgradeWeaponBtn, TakeRookieQuestReward1LobbyBtn, TakeRookieQuestReward2RewardBtn,
                    TakeDailyQuestReward1LobbyBtn, TakeDailyQuestReward2QuestsWnd, TakeDailyQuestReward3RewardBtn)

struct TooltipShownData {
    EHangarTooltipType TooltipType = EHangarTooltipType::None;
    // Starts at 1, so a new entry already stands for one showing.
    int32_t ShowAmount = 1;

    // PlayerTooltipsData needs this operator, because its own comparison compares the entries of
    // `Completed` one by one.
    bool operator==(const TooltipShownData&) const = default;
};
BOOST_DESCRIBE_STRUCT(TooltipShownData, (), (TooltipType, ShowAmount))

struct PlayerTooltipsData {
    // The record is looked up by this text, so a changed key would no longer find what players
    // have saved.
    static constexpr const char* StoreKey = "HangarTooltips";

    // Only this list carries amounts; the two below hold bare values. As vectors, all three can
    // hold duplicates, and records with the same entries in another order compare as unequal.
    std::vector<TooltipShownData> Completed;
    std::vector<EHangarTooltipType> Shown;
    std::vector<EHangarTooltipGroup> SkippedGroups;

    bool operator==(const PlayerTooltipsData&) const = default;
};
BOOST_DESCRIBE_STRUCT(PlayerTooltipsData, (), (Completed, Shown, SkippedGroups))

/// Whether the player has completed or postponed the tutorial.
struct PlayerTutorialData {
    static constexpr const char* StoreKey = "TutorialDataKey";

    bool IsCompleted = false;
    bool IsPutOff = false; // postponed, because the first start led straight into an online match

    bool operator==(const PlayerTutorialData&) const = default;
};
BOOST_DESCRIBE_STRUCT(PlayerTutorialData, (), (IsCompleted, IsPutOff))

/// New content that the player hasn't looked at yet. `PlayerRank` is the last level whose unlocked content has been
/// added.
struct PlayerNewContentData {
    // The version in this text is independent of the field `Version`: changing one leaves the
    // other as it is.
    static constexpr const char* StoreKey = "UnviewedContentv0.3";

    int32_t Version = 1;
    // Levels begin at 1, so 0 means that no level's content has been added yet.
    int32_t PlayerRank = 0;
    // Entries are plain text without a type, so the list that holds an entry is what tells its
    // kind.
    std::vector<std::string> Attachments;
    std::vector<std::string> Abilities;
    std::vector<std::string> Weapons;
    std::vector<std::string> Skins;
    std::vector<std::string> LimitedOffers;

    bool operator==(const PlayerNewContentData&) const = default;
};
BOOST_DESCRIBE_STRUCT(PlayerNewContentData, (),
                      (Version, PlayerRank, Attachments, Abilities, Weapons, Skins, LimitedOffers))

} // namespace meta
