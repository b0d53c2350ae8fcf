/*
 * Links the weapon in a player's hands with the inventory, reading state from the entities and
 * passing each change on to the cell helper or the give controller.
 */
#pragma once

#include "core/entities/EntitiesContext.h"
#include "inventory/Inventory.h"
#include "inventory/Loot.h"

namespace inventory {

class WeaponHandling final : public core::Implements<IWeaponHandling> {
public:
    WeaponHandling(core::EntitiesContext& entities, IInventoryWeaponHelper& cells, IInventoryGiveController& giver)
        : _entities(entities), _cells(cells), _giver(giver) {}

    // Cells count from zero, so a negative number is never a real cell.
    bool IsChosen(core::EntityId playerId, int32_t cell) const override;
    void DropWeapon(core::EntityId playerId) override;
    void PickUpFists(core::EntityId playerId) override;

private:
    core::EntitiesContext& _entities;
    IInventoryWeaponHelper& _cells;
    IInventoryGiveController& _giver;
};

} // namespace inventory
