#pragma once

#include "inventory/ItemTables.h"
#include "meta/loadout/LoadoutSettings.h"
#include "meta/weapons/Upgrades.h"

// The way from what the player has chosen to what it fights with.

namespace meta {

/// The best armour that is owned; none when there is nothing.
ItemId BestArmor(const inventory::IArmorDatabase& table, const IInventory& inventory);

/// Takes out of the stored loadout what the game doesn't have any more, and gives a weapon, a grenade and owned armour
/// to who has none. The record itself is kept when it is next changed.
class LoadoutSettingsConsistencyChecker final {
public:
    LoadoutSettingsConsistencyChecker(Stored<LoadoutSettingsData>& stored,
                                      const inventory::IWeaponItemsDatabase& weapons,
                                      const inventory::IConsumableItemsDatabase& consumables,
                                      const inventory::IArmorDatabase& armor,
                                      const inventory::IAbilityItemsDatabase& abilities,
                                      const inventory::IPassiveAbilityItemsDatabase& passives,
                                      const IAbilityUpgradesController& upgrades, const IInventory& inventory);
};

/// Reads the loadout as it is in that moment.
class PlayerLoadoutInfoBuilder final : public core::Implements<inventory::IPlayerLoadoutInfoBuilder> {
public:
    PlayerLoadoutInfoBuilder(const ILoadoutSettingsProvider& loadout, const UnlockedAbilitiesProvider& abilities,
                             const IInventory& inventory)
        : _loadout(loadout), _abilities(abilities), _inventory(inventory) {}

    inventory::PlayerLoadoutInfo GetPlayerLoadoutInfo() const override;
    inventory::PlayerLoadoutInfo GetBotLoadoutInfo() const override;

private:
    const ILoadoutSettingsProvider& _loadout;
    const UnlockedAbilitiesProvider& _abilities;
    const IInventory& _inventory;
};

} // namespace meta
