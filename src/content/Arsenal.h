#pragma once

#include "inventory/LootTables.h"
#include "inventory/items/ItemDatabases.h"
#include "weapons/WeaponUpgrades.h"

namespace content {

/// The arsenal is everything that players can hold, find and be given.
inventory::InventoryDatabase Arsenal();
/// A variant to compare it with: the same weapons, but fights are shorter.
inventory::InventoryDatabase DeadlyArsenal();
inventory::WeaponAnimationDurationDatabaseAsset WeaponAnimationDurations();
weapons::WeaponUpgradesDatabaseAsset WeaponUpgrades();

/// The looks of items that lie on the map.
inventory::ItemLootTemplatesDatabase LootTemplates();
/// How often the dead drop the keys of loot boxes, and how often a match gives one.
inventory::LootBoxKeysChancesDatabaseAsset KeyChances();

} // namespace content
