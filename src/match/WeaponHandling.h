#pragma once

#include "core/entities/EntitiesContext.h"
#include "inventory/Inventory.h"
#include "inventory/Loot.h"

namespace match {

/// What players do with their weapons besides fighting.
class WeaponHandling {
public:
    WeaponHandling(core::EntitiesContext& entities, const inventory::IItemLootHelper& loot,
                   const inventory::IItemLootPickUpController& pickUp, inventory::IInventoryWeaponHelper& cells,
                   inventory::IInventoryGiveController& giver)
        : _entities(entities), _loot(loot), _pickUp(pickUp), _cells(cells), _giver(giver) {}

    /// Whether the weapon of the cell is in hand, or about to be.
    bool IsChosen(core::EntityId player, int32_t cell) const;
    /// What is in hand; it falls to the ground.
    void ThrowAway(core::EntityId player);
    /// As a weapon of its own, when a cell is free.
    void PickUpFists(core::EntityId player);
    /// The nearest on the ground; null when none is.
    core::EntityId FindWeaponInReach(core::EntityId player) const;

private:
    core::EntitiesContext& _entities;
    const inventory::IItemLootHelper& _loot;
    const inventory::IItemLootPickUpController& _pickUp;
    inventory::IInventoryWeaponHelper& _cells;
    inventory::IInventoryGiveController& _giver;
};

} // namespace match
