#pragma once

#include "inventory/items/ItemDatabases.h"

#include <optional>

namespace content {

/// The seconds from the first shot to the death of an armoured player, who stands at that distance and is aimed at,
/// with as many hits as the spread lets expect. Nothing when the weapon does not reach that far.
std::optional<float> SecondsToKill(const inventory::InventoryDatabase& arsenal, const inventory::WeaponItem& weapon,
                                   float distance);

/// The times of all weapons, as a table.
std::string BalanceTable(const inventory::InventoryDatabase& arsenal);

} // namespace content
