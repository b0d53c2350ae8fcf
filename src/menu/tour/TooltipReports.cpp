/*
 * Translates hint types to the fixed strings under which analytics knows them, by a linear search
 * through a constant table. The strings are separate from the enumerators, so an enumerator can be
 * renamed without changing what is reported.
 */
#include "menu/tour/TooltipReports.h"

#include <algorithm>
#include <iterator>
#include <utility>

namespace menu {

// The result points to a string literal: it stays valid for the whole run, and callers must not
// free it. For example, EquipItem1LoadoutBtn gives "tooltip_equip_weapon_loadout".
const char* NameInReports(meta::EHangarTooltipType type) {
    using enum meta::EHangarTooltipType;
    // A new hint type needs a row here, or its reports get an empty name; the compiler doesn't
    // point out a missing one. If a type were listed twice, the first row would win. Changing a
    // string makes later reports differ from earlier ones for the same hint.
    static constexpr std::pair<meta::EHangarTooltipType, const char*> Names[] = {
        {None, "none"},
        {BattleButton, "tooltip_battle"},
        {TakeFirstRookieQuestReward, "tooltip_take_first_rookie_quest_reward"},
        {EquipItem1LoadoutBtn, "tooltip_equip_weapon_loadout"},
        {EquipItem2ArsenalBtn, "tooltip_equip_weapon_arsenal"},
        {EquipItem3SelectItem, "tooltip_equip_weapon_arsenal_select"},
        {EquipItem4EquipBtn, "tooltip_equip_weapon_arsenal_equip"},
        {EquipItem5BackBtn, "tooltip_equip_weapon_arsenal_back"},
        {EquipItem6BattleBtn, "tooltip_equip_weapon_battle"},
        {LootBox1WindowButton, "tooltip_loot_box_window"},
        {LootBox2OpenButton, "tooltip_loot_box_open"},
        {EquipAbility1LoadoutBtn, "tooltip_equip_ability_loadout"},
        {EquipAbility2AbilityBtn, "tooltip_equip_ability_window"},
        {EquipAbility3EquipBtn, "tooltip_equip_ability_equip"},
        {EquipAbility4BackBtn, "tooltip_equip_ability_back"},
        {EquipAbility5BattleBtn, "tooltip_equip_ability_battle"},
        {EquipWeaponSkin1LoadoutBtn, "tooltip_equip_weapon_skin_loadout"},
        {EquipWeaponSkin2ArsenalBtn, "tooltip_equip_weapon_skin_arsenal"},
        {EquipWeaponSkin3SelectWeapon, "tooltip_equip_weapon_skin_arsenal_select"},
        {EquipWeaponSkin4ModulesBtn, "tooltip_equip_weapon_skin_modules"},
        {EquipWeaponSkin5SelectSkin, "tooltip_equip_weapon_skin_modules_select"},
        {EquipWeaponSkin6EquipBtn, "tooltip_equip_weapon_skin_equip"},
        {EquipWeaponSkin7BackBtn, "tooltip_equip_weapon_skin_back"},
        {EquipWeaponSkin8ArsenalBackBtn, "tooltip_equip_weapon_skin_arsenal_back"},
        {EquipWeaponSkin9BattleBtn, "tooltip_equip_weapon_skin_battle"},
        {UpgradeWeapon1LoadoutBtn, "tooltip_upgrade_weapon_loadout"},
        {UpgradeWeapon2ArsenalBtn, "tooltip_upgrade_weapon_arsenal"},
        {UpgradeWeapon3UpgradeWindowBtn, "tooltip_upgrade_weapon_arsenal_upgrade"},
        {UpgradeWeapon4UpgradeWeaponBtn, "tooltip_upgrade_weapon_upgrade_weapon"},
        {TakeRookieQuestReward1LobbyBtn, "tooltip_take_rookie_quest_reward_lobby"},
        {TakeRookieQuestReward2RewardBtn, "tooltip_take_rookie_quest_reward_take"},
        {TakeDailyQuestReward1LobbyBtn, "tooltip_take_daily_quest_reward_lobby"},
        {TakeDailyQuestReward2QuestsWnd, "tooltip_take_daily_quest_reward_quests"},
        {TakeDailyQuestReward3RewardBtn, "tooltip_take_daily_quest_reward_take"},
    };
    // The projection compares only the first half of each pair, and the search yields a pointer
    // into the array.
    const auto* found = std::ranges::find(Names, type, &std::pair<meta::EHangarTooltipType, const char*>::first);
    // For an unlisted type, the pointer is one past the last row and must not be read.
    return found == std::end(Names) ? "" : found->second;
}

} // namespace menu
