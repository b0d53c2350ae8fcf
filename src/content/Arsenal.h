#pragma once

#include "inventory/LootTables.h"
#include "inventory/items/ItemDatabases.h"
#include "weapons/WeaponUpgrades.h"

namespace content {

/// Returns everything that players can hold, find or be given.
inventory::InventoryDatabase Arsenal();
/// Returns a variant of the arsenal for A/B tests. Its weapons deal more damage, so fights are shorter.
inventory::InventoryDatabase DeadlyArsenal();
inventory::WeaponAnimationDurationDatabaseAsset WeaponAnimationDurations();
weapons::WeaponUpgradesDatabaseAsset WeaponUpgrades();

/// Returns the templates of items that lie on the map.
inventory::ItemLootTemplatesDatabase LootTemplates();
/// Returns how often dead players drop keys for loot boxes, and how often a match awards one.
inventory::LootBoxKeysChancesDatabaseAsset KeyChances();

} // namespace content
