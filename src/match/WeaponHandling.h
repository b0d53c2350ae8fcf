#pragma once

#include "core/entities/EntitiesContext.h"
#include "inventory/Inventory.h"
#include "inventory/Loot.h"
#include "players/input/PlayerInput.h"

namespace match {

/// What players do with their weapons besides fighting.
class WeaponHandling {
public:
    WeaponHandling(core::EntitiesContext& entities, players::IPlayerInputHandler& input,
                   const inventory::IItemLootHelper& loot, const inventory::IItemLootPickUpController& pickUp,
                   inventory::IInventoryWeaponHelper& cells, inventory::IInventoryGiveController& giver)
        : _entities(entities), _input(input), _loot(loot), _pickUp(pickUp), _cells(cells), _giver(giver) {}

    /// The weapon of the cell, if it is not chosen already.
    void Draw(core::EntityId player, int32_t cell);
    void DrawNext(core::EntityId player) { _input.SetInputCommand(player, players::EInputCommand::ChangeWeapon); }
    /// What is in hand; it falls to the ground.
    void ThrowAway(core::EntityId player);
    /// As a weapon of its own, when a cell is free.
    void PickUpFists(core::EntityId player);
    /// The nearest weapon on the ground, if one is in reach.
    void PickUpWeapon(core::EntityId player);

private:
    core::EntitiesContext& _entities;
    players::IPlayerInputHandler& _input;
    const inventory::IItemLootHelper& _loot;
    const inventory::IItemLootPickUpController& _pickUp;
    inventory::IInventoryWeaponHelper& _cells;
    inventory::IInventoryGiveController& _giver;
};

} // namespace match
