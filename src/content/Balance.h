#pragma once

#include "core/config/IConfigReader.h"
#include "inventory/items/ItemDatabases.h"
#include "players/character/CharacterModelDatabase.h"
#include "weapons/WeaponsSettings.h"

#include <optional>

namespace content {

/// The records that determine how quickly weapons kill.
struct CombatRecords {
    explicit CombatRecords(const core::IConfigReader& records);

    inventory::InventoryDatabase arsenal;
    inventory::WeaponAnimationDurationDatabaseAsset animations;
    players::CharacterModelDatabaseAssets characters;
    weapons::WeaponsSettings settings;
};

/// Returns the seconds from the first shot until an armoured player at this distance dies. The player stands still, the
/// attacker aims at them, and as many bullets hit as the spread suggests. Returns nullopt if the weapon doesn't reach
/// that far, or would need more than ten minutes.
std::optional<float> SecondsToKill(const CombatRecords& records, const inventory::WeaponItem& weapon, float distance);

/// Returns a table with each weapon's time to kill.
std::string BalanceTable(const core::IConfigReader& records);

} // namespace content
