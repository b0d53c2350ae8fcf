#pragma once

#include "inventory/ItemTables.h"
#include "meta/loadout/LoadoutSettings.h"
#include "meta/weapons/Upgrades.h"

// Turns the chosen loadout into the one used in matches.

namespace meta {

/// Returns the best armour that the player owns, or a null id if there is none.
ItemId BestArmor(const inventory::IArmorDatabase& table, const IInventory& inventory);

/// Removes items from the stored loadout that the game no longer has, and fills empty slots for weapons, consumables
/// and armour. The repaired loadout is only saved when it next changes.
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

/// Builds a new loadout from the current settings on each call.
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
