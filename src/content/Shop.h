#pragma once

#include "inventory/ItemIds.h"
#include "meta/rewards/DailyReward.h"
#include "meta/rewards/LootBoxes.h"
#include "meta/trade/Products.h"

#include <span>

namespace content {

/// What is worn against bullets.
struct ArmorOffer {
    const char* id;
    inventory::ERarity rarity;
    int32_t amount; // of damage that it takes
    int32_t price;  // in Cores; 0 for the one that everybody is given
    int32_t level;  // from which it can be had
};
inline constexpr ArmorOffer ArmorOffers[] = {{"Armor.Common", inventory::ERarity::Common, 50, 0, 2},
                                             {"Armor.Rare", inventory::ERarity::Rare, 60, 1200, 10},
                                             {"Armor.Epic", inventory::ERarity::Epic, 70, 3000, 20}};

/// The paints in which weapons can be won, and how rare they are.
inline constexpr std::pair<const char*, inventory::ERarity> Paints[] = {
    {"Sand", inventory::ERarity::Common}, {"Slate", inventory::ERarity::Common},
    {"Snow", inventory::ERarity::Common}, {"Copper", inventory::ERarity::Rare},
    {"Forest", inventory::ERarity::Rare}, {"Midnight", inventory::ERarity::Rare},
    {"Ember", inventory::ERarity::Epic},  {"Candy", inventory::ERarity::Legendary}};
/// What a duplicate pays, in Cores.
int32_t CompensationFor(inventory::ERarity rarity);

/// What stands on the shelves, and all that can be owned.
meta::ProductsDatabaseAsset Products();
meta::LootBoxesDatabaseAsset LootBoxes();
meta::AccLootBoxesDatabaseAsset AccumulativeRewards();
meta::DailyRewardDatabaseAsset DailyRewards();

} // namespace content
