#include "server/room/ClientCommands.h"

#include "inventory/AbilityControllers.h"
#include "inventory/Loot.h"

namespace server {

using players::EInputCommand;

void ClientCommands::Add(const Command& command) {
    if (_limit.Take()) { // commands above the limit are dropped
        _waiting.push_back(command);
    }
}

/// Whether the command can cancel an attack that the weapon isn't ready for.
static bool CancelsAttack(EInputCommand command) {
    using enum EInputCommand;
    return command == ChangeWeapon || command == Reload;
}

void ClientCommands::Apply(core::Container& match, const players::CharacterContext& player,
                           const ClientMovement& frames, const ClientTrigger& trigger, float stepSeconds) {
    constexpr float MaxSeconds = 0.1f; // in case the frame is lost
    _limit.Refill(stepSeconds);
    Repeat(match, player, stepSeconds);
    for (Command& command : std::exchange(_waiting, {})) {
        command.waitedSeconds += stepSeconds;
        const bool mustWait = command.timeStamp > frames.Begun() ||
                              (CancelsAttack(command.kind) && trigger.HasAttackBefore(command.timeStamp));
        if (mustWait && command.waitedSeconds < MaxSeconds) {
            _waiting.push_back(command);
        } else {
            Execute(match, player, command);
        }
    }
}

void ClientCommands::Execute(core::Container& match, const players::CharacterContext& player, const Command& command) {
    using enum EInputCommand;
    if (command.kind == Jump || command.kind == KineticAbilityActivate) {
        _repeated = {.kind = command.kind};
        _isWaitingToLand = player.CurrentState == players::ECharacterState::Jumping;
    } else if (command.kind == KineticAbilityDeactivate) {
        _repeated = {};
    }
    if (command.aim) {
        command.aim->Apply(match, player.Player->EntityId);
    }
    if (command.kind != LootPickUp || match.Get<core::EntitiesContext>().Has<inventory::ItemLoot>(*command.argument)) {
        match.Get<players::IPlayerInputHandler>().ProcessInputCommand(player.Player->EntityId, command.kind,
                                                                      command.argument);
    }
}

void ClientCommands::Repeat(core::Container& match, const players::CharacterContext& player, float stepSeconds) {
    using enum EInputCommand;
    constexpr float MaxLateness = 0.15f; // seconds
    const core::EntityId id = player.Player->EntityId;
    _repeated.waitedSeconds += stepSeconds;
    const bool isJumping = player.CurrentState == players::ECharacterState::Jumping;
    _isWaitingToLand &= isJumping;
    const bool hasBegun = _repeated.kind == Jump
                              ? isJumping && !_isWaitingToLand
                              : match.Get<inventory::IKineticAbilitiesController>().IsAbilityActive(id);
    if (hasBegun || _repeated.waitedSeconds > MaxLateness) {
        _repeated.kind = None;
    }
    if (_repeated.kind != None) {
        match.Get<players::IPlayerInputHandler>().ProcessInputCommand(id, _repeated.kind);
    }
}

} // namespace server
