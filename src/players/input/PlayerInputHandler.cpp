#include "players/input/PlayerInputHandler.h"

#include "core/Errors.h"
#include "inventory/ItemsConst.h"
#include "players/movement/CharacterContext.h"

#include <algorithm>

namespace players {

using inventory::ItemsConst::JetpackAbility;
using inventory::ItemsConst::SprintAbility;

/// Throws if the command is invalid or lacks a required argument.
static void Check(EInputCommand command, bool hasArgument) {
    if (!IsCommand(command)) {
        throw core::ArgumentOutOfRangeError(core::Format("There is no command {0}.", static_cast<int>(command)),
                                            "command");
    }
    if (NeedsArgument(command) && !hasArgument) {
        throw core::InvalidOperationError(core::Format("The command {0} needs an argument.", command));
    }
}

/// Whether gliding players can't execute the command. They can still stop aiming.
static bool IsBlockedByGliding(EInputCommand command, std::optional<int32_t> argument) {
    using enum EInputCommand;
    return IsAttack(command) || command == UseConsumable || command == UseActiveAbility ||
           (command == Aim && argument != 0);
}

void PlayerInputHandler::SetInputCommand(core::EntityId playerId, EInputCommand command,
                                         std::optional<int32_t> commandArg) {
    if (command == EInputCommand::None || !_enabled) {
        return;
    }
    const auto produced = _entities.Get<UnprocessedPlayerInputRudp>(playerId);
    if (!produced) {
        return;
    }
    produced->InputCommand = command;
    produced->InputCommandArg = commandArg;
    InputCommand(playerId, *produced);
    if (_network.IsSimulationEnabled(playerId)) {
        ProcessInputCommand(playerId, command, commandArg);
    }
}

void PlayerInputHandler::ProcessInputCommand(core::EntityId playerId, EInputCommand command,
                                             std::optional<int32_t> commandArg) {
    if (command == EInputCommand::None || !_enabled) {
        return;
    }
    Check(command, commandArg.has_value());
    _queue.push_back({playerId, command, commandArg});
}

void PlayerInputHandler::Update(float) {
    _pickedUpLoot.clear();
    for (const QueuedCommand& queued : std::exchange(_queue, {})) { // new commands wait for the next update
        if (const auto input = _entities.Get<PlayerInput>(queued.PlayerId)) {
            input->InputCommand = queued.Command;
            input->InputCommandArg = queued.Argument;
            Execute(queued);
        }
    }
}

void PlayerInputHandler::Execute(const QueuedCommand& queued) {
    const core::EntityId player = queued.PlayerId;
    const int32_t argument = queued.Argument.value_or(0);
    const auto* movement = _entities.TryGet<CharacterContext>(player);
    if (movement && movement->CurrentState == ECharacterState::Gliding &&
        IsBlockedByGliding(queued.Command, queued.Argument)) {
        return;
    }
    switch (queued.Command) {
    case EInputCommand::None:
        return;
    case EInputCommand::Jump:
        if (const auto context = _entities.Get<CharacterContext>(player)) {
            context->Command = ECharacterCommand::Jump;
        }
        return;
    case EInputCommand::UseActiveAbility:
        return _activeAbilities.UseAbility(player);
    case EInputCommand::ActiveAbilityDeactivate:
        return _activeAbilities.DeactivateAbility(player);
    case EInputCommand::KineticAbilityActivate:
        return _kineticAbilities.ActivateAbility(player);
    case EInputCommand::KineticAbilityDeactivate:
        return _kineticAbilities.DeactivateAbility(player);
    case EInputCommand::SelectKineticAbility:
        return _kineticAbilities.SelectAbility(player, argument == 0 ? SprintAbility : JetpackAbility);
    case EInputCommand::FirePress:
        return _fireModes.FirePress(player);
    case EInputCommand::Attack:
        return _arms.Attack(player, false);
    case EInputCommand::Aim:
        return queued.Argument ? _arms.SetAiming(player, argument != 0) : _arms.ChangeAiming(player);
    case EInputCommand::Reload:
        return _arms.StartReload(player);
    case EInputCommand::QuickAttack:
        return _arms.QuickAttack(player);
    case EInputCommand::ChangeWeapon:
        _arms.TryToSelectNextWeapon(player);
        return;
    case EInputCommand::ThrowWeaponAway:
        return _weapons.DropWeapon(player);
    case EInputCommand::PickUpFists:
        return _weapons.PickUpFists(player);
    case EInputCommand::SetFireWeaponMode:
        return _fireModes.SetFireMode(player, static_cast<weapons::EWeaponFireMode>(argument));
    case EInputCommand::SetAimingAssist:
        if (auto* zones = _entities.TryGet<weapons::AimingZones>(player)) {
            zones->IsAimingAssistActive = argument != 0;
        }
        return;
    case EInputCommand::LootPickUp:
        // If two players pick up the same loot in one frame, only the first gets it.
        if (std::ranges::count(_pickedUpLoot, argument) == 0 && _lootPickUp.CanPickUp(player, argument)) {
            _lootPickUp.PickUp(player, argument);
            _pickedUpLoot.push_back(argument);
        }
        return;
    case EInputCommand::UseConsumable:
        return _consumables.UseConsumable(player);
    case EInputCommand::SetViewOffset:
        return _sights.SetViewOffset(player, UnpackViewOffset(argument));
    }
}

bool PlayerInputHandler::IsReadyFor(core::EntityId playerId, EInputCommand command) const {
    switch (command) {
    case EInputCommand::QuickAttack:
        return _arms.CanQuickAttack(playerId);
    case EInputCommand::Aim:
        return _arms.CanAim(playerId);
    case EInputCommand::Reload:
        return !_arms.IsWeaponSelectionState(playerId);
    case EInputCommand::UseActiveAbility:
        return _activeAbilities.CanUseAbility(playerId);
    case EInputCommand::UseConsumable:
        return _consumables.AreHandsReady(playerId);
    default:
        return true;
    }
}

void PlayerInputHandler::SetMoveInput(core::EntityId playerId, core::Vector2 moveInput, float deltaTime) {
    SetInput(playerId, &UnprocessedPlayerInput::MoveInput, &PlayerInput::MoveInput, moveInput, deltaTime,
             _network.IsSimulationEnabled(playerId), "SetMoveInput");
}

void PlayerInputHandler::SetLookInput(core::EntityId playerId, core::Vector2 lookInput, float deltaTime) {
    SetInput(playerId, &UnprocessedPlayerInput::LookInput, &PlayerInput::LookInput, lookInput, deltaTime,
             _network.IsLookControlledHere(playerId), "SetLookInput");
}

void PlayerInputHandler::SetInput(core::EntityId playerId, core::Vector2 UnprocessedPlayerInput::*produced,
                                  core::Vector2 PlayerInput::*processed, core::Vector2 value, float deltaTime,
                                  bool isControlledHere, const char* operation) {
    if (!_enabled) {
        return;
    }
    if (IsEmpty(value)) {
        core::Logger::LogWarning("{0} args are empty !", operation);
    }
    const auto write = [&](const auto& input, auto field) {
        if (input) {
            (*input).*field = value;
            input->DeltaTime = deltaTime;
        }
    };
    write(_entities.Get<UnprocessedPlayerInput>(playerId), produced);
    if (isControlledHere) {
        write(_entities.Get<PlayerInput>(playerId), processed);
    }
}

void PlayerInputHandler::ProcessMoveLookInput(core::EntityId playerId, core::Vector2 moveInput, core::Vector2 lookInput,
                                              float, float clientDeltaTime) {
    if (!_enabled) {
        return;
    }
    if (IsEmpty(moveInput) && IsEmpty(lookInput)) {
        core::Logger::LogWarning("SetMoveLookInput args are empty !");
    }
    if (const auto input = _entities.Get<PlayerInput>(playerId)) {
        input->MoveInput = moveInput;
        input->LookInput = input->LookInput + lookInput;
        input->DeltaTime = clientDeltaTime;
    }
}

void PlayerInputHandler::LateUpdate(float deltaTime) {
    for (UnprocessedPlayerInput& input : _entities.Values<UnprocessedPlayerInput>()) {
        input.MoveInput = {};
        input.LookInput = {};
    }
    for (UnprocessedPlayerInputRudp& input : _entities.Values<UnprocessedPlayerInputRudp>()) {
        input.InputCommand = EInputCommand::None;
        input.InputCommandArg.reset();
    }
    for (PlayerInput& input : _entities.Values<PlayerInput>()) {
        input.DeltaTime -= deltaTime;
        if (input.DeltaTime <= 0) {
            input.MoveInput = {};
        }
        input.InputCommand = EInputCommand::None;
        input.InputCommandArg.reset();
        input.LookInput = {};
    }
}

} // namespace players
