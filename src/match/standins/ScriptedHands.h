#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "inventory/Inventory.h"
#include "players/input/PlayerInput.h"
#include "players/signals/PlayerListeners.h"

namespace match {

/// What players do with their weapons until loot lies on the map.
class HandsStandIn {
public:
    HandsStandIn(const core::EntitiesContext& entities, players::IPlayerInputHandler& input,
                 inventory::IInventoryWeaponHelper& cells, inventory::IInventoryGiveController& giver)
        : _entities(entities), _input(input), _cells(cells), _giver(giver) {}

    /// The weapon of the cell, if it is not in hand.
    void Draw(core::EntityId player, int32_t cell);
    void DrawNext(core::EntityId player) { _input.SetInputCommand(player, players::EInputCommand::ChangeWeapon); }
    /// What is in hand.
    void ThrowAway(core::EntityId player);
    /// As a weapon of its own, when a cell is free.
    void PickUpFists(core::EntityId player);

private:
    const core::EntitiesContext& _entities;
    players::IPlayerInputHandler& _input;
    inventory::IInventoryWeaponHelper& _cells;
    inventory::IInventoryGiveController& _giver;
};

/// Keeps the hands of bots busy until they can think: in the course of a life each changes its weapon, throws one away
/// and picks up the fists.
class ScriptedHands final : public core::Implements<core::IUpdatable, players::IPlayerEnableListener> {
public:
    ScriptedHands(const core::EntitiesContext& entities, HandsStandIn& hands) : _entities(entities), _hands(hands) {}

    void OnPlayerEnable(const players::PlayerEnableSignal& signal) override;
    void Update(float deltaTime) override;

private:
    struct Hands {
        float pause; // seconds until the next deed
        int deeds = 0;
    };

    const core::EntitiesContext& _entities;
    HandsStandIn& _hands;
    core::Dictionary<core::EntityId, Hands> _players;
};

} // namespace match
