#pragma once

#include "inventory/ItemIds.h"
#include "meta/rewards/DailyReward.h"
#include "meta/rewards/LootBoxes.h"
#include "meta/trade/Products.h"

#include <span>

namespace content {

/// Armour that players can own.
struct ArmorOffer {
    const char* id;
    inventory::ERarity rarity;
    int32_t amount; // damage that it absorbs
    int32_t price;  // in Cores; 0 if every player gets it for free
    int32_t level;  // player level that unlocks it
};
inline constexpr ArmorOffer ArmorOffers[] = {{"Armor.Common", inventory::ERarity::Common, 50, 0, 2},
                                             {"Armor.Rare", inventory::ERarity::Rare, 60, 1200, 10},
                                             {"Armor.Epic", inventory::ERarity::Epic, 70, 3000, 20}};

/// The colours of weapon skins that players can win, and their rarity.
inline constexpr std::pair<const char*, inventory::ERarity> Paints[] = {
    {"Sand", inventory::ERarity::Common}, {"Slate", inventory::ERarity::Common},
    {"Snow", inventory::ERarity::Common}, {"Copper", inventory::ERarity::Rare},
    {"Forest", inventory::ERarity::Rare}, {"Midnight", inventory::ERarity::Rare},
    {"Ember", inventory::ERarity::Epic},  {"Candy", inventory::ERarity::Legendary}};
/// Returns how many Cores players get for a duplicate.
int32_t CompensationFor(inventory::ERarity rarity);

/// Returns the products on sale, and the goods that players can own, apart from weapons and their attachments.
meta::ProductsDatabaseAsset Products();
meta::LootBoxesDatabaseAsset LootBoxes();
meta::AccLootBoxesDatabaseAsset AccumulativeRewards();
meta::DailyRewardDatabaseAsset DailyRewards();

} // namespace content
