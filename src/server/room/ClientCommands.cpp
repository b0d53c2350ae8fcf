#include "server/room/ClientCommands.h"

#include "inventory/AbilityControllers.h"
#include "inventory/ActiveAbilities.h"
#include "inventory/Loot.h"
#include "weapons/Arms.h"

namespace server {

using players::EInputCommand;

void ClientCommands::Add(const Command& command) {
    if (command.number) {
        if (_received && *command.number != int64_t{*_received} + 1) {
            return;
        }
        _received = command.number;
    }
    if (command.kind == EInputCommand::SetViewOffset) {
        _view = command;
    } else if (_limit.Take()) { // commands above the limit are dropped
        _waiting.push_back(command);
    }
}

namespace {

/// The part of the player's body that executes a command. It accepts only one at a time.
enum class EBodyPart { None, Hands, Feet };

EBodyPart PartFor(EInputCommand command) {
    using enum EInputCommand;
    switch (command) {
    case QuickAttack:
    case Aim:
    case Reload:
    case ChangeWeapon:
    case UseActiveAbility:
    case UseConsumable:
    case ThrowWeaponAway:
    case PickUpFists:
        return EBodyPart::Hands;
    case Jump:
    case KineticAbilityActivate:
    case KineticAbilityDeactivate:
    case SelectKineticAbility:
        return EBodyPart::Feet;
    default:
        return EBodyPart::None;
    }
}

/// Whether the cooldown of the player's ability ends in a moment. On the player's own screen, it has ended already.
bool IsNearlyReady(core::Container& match, core::EntityId player) {
    constexpr float Moment = 0.1f; // seconds
    const auto* ability = match.Get<core::EntitiesContext>().TryGet<inventory::ActiveAbility>(player);
    return ability && ability->State == inventory::EAbilityState::Cooldown && ability->StateTimer < Moment;
}

/// Whether the player can't execute the command yet. On the player's own screen, the previous action ends a little
/// earlier.
bool IsTooEarly(core::Container& match, core::EntityId player, EInputCommand command) {
    const auto& arms = match.Get<weapons::IPlayerArmsHelper>();
    using enum EInputCommand;
    switch (command) {
    case QuickAttack:
        return !arms.CanQuickAttack(player);
    case Aim:
        return !arms.CanAim(player);
    case Reload:
        return arms.IsWeaponSelectionState(player);
    case UseActiveAbility:
        return IsNearlyReady(match, player);
    default:
        return false;
    }
}

} // namespace

void ClientCommands::Apply(core::Container& match, const players::CharacterContext& player, int32_t frame,
                           std::optional<int32_t> nextAttack, float stepSeconds) {
    constexpr float MaxSeconds = 0.25f; // as long as attacks; the same for all commands, so that they stay in order
    _limit.Refill(stepSeconds);
    Repeat(match, player, stepSeconds);
    if (_view) {
        Execute(match, player, *std::exchange(_view, {}));
    }
    std::map<EBodyPart, int32_t> frames; // whose commands each part of the body executes in this step
    for (Command& command : std::exchange(_waiting, {})) {
        command.waitedSeconds += stepSeconds;
        const EBodyPart part = PartFor(command.kind);
        const int32_t current = frames.try_emplace(part, command.timeStamp).first->second;
        const bool isAfterOther = part != EBodyPart::None && current != command.timeStamp;
        const bool isAfterAttack = part == EBodyPart::Hands && nextAttack && *nextAttack < command.timeStamp;
        const bool mustWait = command.timeStamp > frame || isAfterOther || isAfterAttack ||
                              IsTooEarly(match, player.Player->EntityId, command.kind);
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
