#include "players/input/PlayerInputHandler.h"

#include "core/Errors.h"
#include "players/movement/CharacterContext.h"

namespace players {

namespace {

int32_t ArgumentOf(const PlayerInput& input) {
    if (!input.InputCommandArg) {
        throw core::InvalidOperationError(core::Format("The command {0} needs an argument.", input.InputCommand));
    }
    return *input.InputCommandArg;
}

} // namespace

void PlayerInputHandler::SetInputCommand(core::EntityId playerId, EInputCommand command,
                                         std::optional<int32_t> commandArg) {
    if (command == EInputCommand::None || !_enabled) {
        return;
    }
    auto* produced = _entities.Get<UnprocessedPlayerInputRudp>(playerId);
    if (!produced) {
        return;
    }
    produced->InputCommand = command;
    produced->InputCommandArg = commandArg;
    InputCommand(*produced);
    if (_network.IsSimulationEnabled(playerId)) {
        ProcessInputCommand(playerId, command, commandArg);
    }
}

void PlayerInputHandler::ProcessInputCommand(core::EntityId playerId, EInputCommand command,
                                             std::optional<int32_t> commandArg) {
    if (command == EInputCommand::None || !_enabled) {
        return;
    }
    if (auto* input = _entities.Get<PlayerInput>(playerId)) {
        input->InputCommand = command;
        input->InputCommandArg = commandArg;
        Dispatch(playerId, *input);
    }
}

void PlayerInputHandler::Dispatch(core::EntityId playerId, const PlayerInput& input) {
    using namespace weapons;
    using namespace inventory;
    switch (input.InputCommand) {
    case EInputCommand::Jump:
        if (auto* context = _entities.Get<CharacterContext>(playerId)) {
            context->Command = ECharacterCommand::Jump;
        }
        return;
    case EInputCommand::UseActiveAbility:
        return _activeAbilities.UseAbility(playerId);
    case EInputCommand::KineticAbilityActivate:
        return _kineticAbilities.ActivateAbility(playerId);
    case EInputCommand::KineticAbilityDeactivate:
        return _kineticAbilities.DeactivateAbility(playerId);
    case EInputCommand::FirePress:
        return _fireModes.FirePress(playerId);
    case EInputCommand::Attack:
        return _arms.Attack(playerId, false);
    case EInputCommand::Aim:
        return input.InputCommandArg ? _arms.SetAiming(playerId, *input.InputCommandArg != 0)
                                     : _arms.ChangeAiming(playerId);
    case EInputCommand::Reload:
        return _arms.StartReload(playerId);
    case EInputCommand::QuickAttack:
        return _arms.QuickAttack(playerId);
    case EInputCommand::ChangeWeapon:
        _arms.TryToSelectNextWeapon(playerId);
        return;
    case EInputCommand::SetFireWeaponMode:
        return _fireModes.SetFireMode(playerId, static_cast<EWeaponFireMode>(ArgumentOf(input)));
    case EInputCommand::SetAimingAssist: {
        const bool isActive = ArgumentOf(input) != 0;
        if (auto* zones = _entities.TryGet<AimingZones>(playerId)) {
            zones->IsAimingAssistActive = isActive;
        }
        return;
    }
    case EInputCommand::LootPickUp: {
        const core::EntityId loot = ArgumentOf(input);
        if (_lootPickUp.CanPickUp(playerId, loot)) {
            _lootPickUp.PickUp(playerId, loot);
        }
        return;
    }
    case EInputCommand::UseConsumable:
        return _consumables.UseConsumable(playerId);
    case EInputCommand::None:
        break;
    }
    throw core::ArgumentOutOfRangeError(core::Format("There is no command {0}.", static_cast<int>(input.InputCommand)),
                                        "command");
}

void PlayerInputHandler::SetMoveInput(core::EntityId playerId, core::Vector2 moveInput, float deltaTime) {
    SetInput(playerId, &UnprocessedPlayerInput::MoveInput, &PlayerInput::MoveInput, moveInput, deltaTime,
             "SetMoveInput");
}

void PlayerInputHandler::SetLookInput(core::EntityId playerId, core::Vector2 lookInput, float deltaTime) {
    SetInput(playerId, &UnprocessedPlayerInput::LookInput, &PlayerInput::LookInput, lookInput, deltaTime,
             "SetLookInput");
}

void PlayerInputHandler::SetInput(core::EntityId playerId, core::Vector2 UnprocessedPlayerInput::*produced,
                                  core::Vector2 PlayerInput::*processed, core::Vector2 value, float deltaTime,
                                  const char* operation) {
    if (!_enabled) {
        return;
    }
    if (IsEmpty(value)) {
        core::Logger::LogWarning("{0} args are empty !", operation);
    }
    const auto write = [&](auto* input, auto field) {
        if (input) {
            input->*field = value;
            input->DeltaTime = deltaTime;
        }
    };
    write(_entities.Get<UnprocessedPlayerInput>(playerId), produced);
    if (_network.IsSimulationEnabled(playerId)) {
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
    if (auto* input = _entities.Get<PlayerInput>(playerId)) {
        input->MoveInput = moveInput;
        input->LookInput = lookInput;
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
