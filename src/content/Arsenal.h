#pragma once

#include "inventory/items/ItemDatabases.h"
#include "weapons/WeaponUpgrades.h"

namespace content {

/// Everything that players can hold, find and be given.
inventory::InventoryDatabase Arsenal();
inventory::WeaponAnimationDurationDatabaseAsset WeaponAnimationDurations();
weapons::WeaponUpgradesDatabaseAsset WeaponUpgrades();

} // namespace content
