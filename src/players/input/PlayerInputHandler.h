#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "game/online/NetworkHelper.h"
#include "inventory/AbilityControllers.h"
#include "inventory/Inventory.h"
#include "inventory/Loot.h"
#include "players/input/PlayerInput.h"
#include "weapons/Aiming.h"
#include "weapons/AimingAssist.h"
#include "weapons/Arms.h"
#include "weapons/Consumables.h"
#include "weapons/FireModes.h"

namespace players {

/// Stores each player's input for the current frame. It is updated before all other updatables and executes the
/// commands in the order they arrived.
class PlayerInputHandler final : public core::Implements<IPlayerInputHandler, core::IUpdatable, core::ILateUpdatable> {
public:
    PlayerInputHandler(core::EntitiesContext& entities, const game::INetworkHelper& network,
                       weapons::IFireModeController& fireModes, weapons::IPlayerArmsHelper& arms,
                       weapons::IConsumableController& consumables,
                       inventory::IKineticAbilitiesController& kineticAbilities,
                       inventory::IActiveAbilitiesController& activeAbilities,
                       inventory::IItemLootPickUpController& lootPickUp, inventory::IWeaponHandling& weapons,
                       weapons::IThirdPersonSights& sights)
        : _entities(entities),
          _network(network),
          _fireModes(fireModes),
          _arms(arms),
          _consumables(consumables),
          _kineticAbilities(kineticAbilities),
          _activeAbilities(activeAbilities),
          _lootPickUp(lootPickUp),
          _weapons(weapons),
          _sights(sights) {}

    void SetInputCommand(core::EntityId playerId, EInputCommand command, std::optional<int32_t> commandArg) override;
    void SetMoveInput(core::EntityId playerId, core::Vector2 moveInput, float deltaTime) override;
    void SetLookInput(core::EntityId playerId, core::Vector2 lookInput, float deltaTime) override;
    void ProcessInputCommand(core::EntityId playerId, EInputCommand command,
                             std::optional<int32_t> commandArg) override;
    void ProcessMoveLookInput(core::EntityId playerId, core::Vector2 moveInput, core::Vector2 lookInput,
                              float deltaTime, float clientDeltaTime) override;
    bool IsReadyFor(core::EntityId playerId, EInputCommand command) const override;
    void SetActive(bool enabled) override { _enabled = enabled; }

    void Update(float deltaTime) override;
    /// Clears the input of this frame, except for movement, which continues until PlayerInput::DeltaTime has run out.
    void LateUpdate(float deltaTime) override;

private:
    struct QueuedCommand {
        core::EntityId PlayerId;
        EInputCommand Command = EInputCommand::None;
        std::optional<int32_t> Argument;
    };

    void Execute(const QueuedCommand& queued);
    void SetInput(core::EntityId playerId, core::Vector2 UnprocessedPlayerInput::*produced,
                  core::Vector2 PlayerInput::*processed, core::Vector2 value, float deltaTime, bool isControlledHere,
                  const char* operation);

    core::EntitiesContext& _entities;
    const game::INetworkHelper& _network;
    weapons::IFireModeController& _fireModes;
    weapons::IPlayerArmsHelper& _arms;
    weapons::IConsumableController& _consumables;
    inventory::IKineticAbilitiesController& _kineticAbilities;
    inventory::IActiveAbilitiesController& _activeAbilities;
    inventory::IItemLootPickUpController& _lootPickUp;
    inventory::IWeaponHandling& _weapons;
    weapons::IThirdPersonSights& _sights;
    std::vector<QueuedCommand> _queue;  // received since the last update
    std::vector<int32_t> _pickedUpLoot; // ids of loot picked up in this update
    bool _enabled = true;
};

} // namespace players
