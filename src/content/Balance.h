#pragma once

#include "inventory/items/ItemDatabases.h"

#include <optional>

namespace content {

/// Returns the seconds from the first shot until an armoured player at this distance dies. The player stands still, the
/// attacker aims at them, and as many bullets hit as the spread suggests. Returns nullopt if the weapon doesn't reach
/// that far.
std::optional<float> SecondsToKill(const inventory::InventoryDatabase& arsenal, const inventory::WeaponItem& weapon,
                                   float distance);

/// Returns a table with each weapon's time to kill.
std::string BalanceTable(const inventory::InventoryDatabase& arsenal);

} // namespace content
