#pragma once

#include "core/entities/EntitiesContext.h"
#include "inventory/Loot.h"
#include "players/input/PlayerInput.h"

namespace match {

/// What players do with their weapons, until a player has buttons for them.
class HandsStandIn {
public:
    HandsStandIn(core::EntitiesContext& entities, players::IPlayerInputHandler& input,
                 const inventory::IItemLootHelper& loot, const inventory::IItemLootPickUpController& pickUp)
        : _entities(entities), _input(input), _loot(loot), _pickUp(pickUp) {}

    /// The weapon of the cell, if it is not in hand.
    void Draw(core::EntityId player, int32_t cell);
    void DrawNext(core::EntityId player) { _input.SetInputCommand(player, players::EInputCommand::ChangeWeapon); }
    /// The nearest weapon on the ground, if one is in reach.
    void PickUpWeapon(core::EntityId player);

private:
    core::EntitiesContext& _entities;
    players::IPlayerInputHandler& _input;
    const inventory::IItemLootHelper& _loot;
    const inventory::IItemLootPickUpController& _pickUp;
};

} // namespace match
