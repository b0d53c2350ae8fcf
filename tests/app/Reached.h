#pragma once

#include "meta/quests/QuestDataStorage.h"
#include "meta/rewards/AccumulativeReward.h"
#include "meta/rewards/DailyReward.h"
#include "meta/rewards/LootBoxes.h"
#include "meta/rewards/Premium.h"
#include "meta/trade/InventoryController.h"
#include "meta/weapons/PlayerWeapons.h"
#include "meta/weapons/Upgrades.h"
#include "storage/IDataService.h"

namespace app {

/// Returns the stored records of everything that a player has won, bought and done, as one line of text.
inline std::string Reached(const storage::IDataService& store) {
    std::string all;
    for (const char* record : {meta::PlayerLevelData::StoreKey, meta::InventoryData::StoreKey,
                               meta::PlayerWeaponsData::StoreKey, meta::PlayerWeaponUpgradesData::StoreKey,
                               meta::PlayerAbilityUpgradesData::StoreKey, meta::PlayerLootBoxProgressData::StoreKey,
                               meta::PlayerDailyRewardData::StoreKey, meta::PlayerAccRewardData::StoreKey,
                               meta::PremiumAccountPlayerData::StoreKey, meta::PlayerQuestsData::StoreKey}) {
        all += core::Format("{0}: {1}\t", record, store.GetString(record, ""));
    }
    return all;
}

} // namespace app
