/*
 * Brings stored progress in line with the current groups, entirely within the constructor. A key
 * in the store marks the work as done, and later runs return at once.
 */
#include "menu/tour/HangarTooltipsMigrator.h"

namespace menu {

HangarTooltipsMigrator::HangarTooltipsMigrator(storage::IDataService& store, TooltipStorage& learned,
                                               const meta::IPlayerLevelController& level) {
    using enum meta::EHangarTooltipGroup;
    constexpr const char* DoneKey = "HangarTooltipsMigratorV3";
    constexpr int32_t MaxTourLevel = 5; // players above this level don't need the tour
    if (store.Has(DoneKey)) {
        return;
    }
    // A player who has completed EquipWeapon also gets EquipWeaponGoBattle; other players keep the
    // ending open.
    for (const auto& [group, ending] : {std::pair(EquipWeapon, EquipWeaponGoBattle),
                                        {EquipWeaponSkin, EquipWeaponSkinGoBattle},
                                        {EquipAbility, EquipAbilityGoBattle}}) {
        if (learned.GroupIsComplete(group)) {
            learned.CompleteGroup(ending);
        }
    }
    // Level 5 still gets the tour; from level 6 on, the listed groups are completed.
    if (level.Level() > MaxTourLevel) {
        for (const auto group :
             {BattleButton, TakeFirstRookieQuestReward, EquipWeapon, EquipWeaponGoBattle, LootBox, EquipAbility,
              EquipAbilityGoBattle, EquipWeaponSkin, EquipWeaponSkinGoBattle, UpgradeWeapon}) {
            learned.CompleteGroup(group);
        }
    }
    core::Logger::LogWarning("Migration complete. HangarTooltipsMigratorV3");
    // Written last, so an interrupted run is repeated. That does no harm, as completing a group
    // twice changes nothing.
    store.SetBool(DoneKey, true);
    store.Save();
}

} // namespace menu
