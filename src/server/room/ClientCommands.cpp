#include "server/room/ClientCommands.h"

#include "inventory/AbilityControllers.h"
#include "inventory/Inventory.h"
#include "inventory/Loot.h"
#include "match/RemoteEventsSender.h"
#include "weapons/Arms.h"

namespace server {

using players::EInputCommand;

void ClientCommands::Add(const Command& command) {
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

/// Frees the hands of a player who chooses another weapon while drawing one, so that they don't have to put that one
/// away first. On their own screen, they may not have begun to draw it yet, e.g. because they learned later that they
/// had picked it up. They would then be ready long before the server, which would ignore their next commands.
void StopDrawing(core::Container& match, core::EntityId player) {
    weapons::ArmsContext& arms = *match.Get<core::EntitiesContext>().Get<weapons::ArmsContext>(player);
    const bool hasOther = std::ranges::none_of(arms.Inventory->Weapons, &inventory::ItemInstanceId::IsNone);
    if (arms.CurrentState == weapons::EArmsState::Unsheathing && hasOther) {
        match.Get<weapons::IArmsFsm>().Switch(arms, weapons::EArmsState::EmptyHands);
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
    const auto& inputs = match.Get<players::IPlayerInputHandler>();
    std::map<EBodyPart, int32_t> frames; // whose commands each part of the body executes in this step
    for (Command& command : std::exchange(_waiting, {})) {
        command.waitedSeconds += stepSeconds;
        const EBodyPart part = PartFor(command.kind);
        const int32_t current = frames.try_emplace(part, command.timeStamp).first->second;
        const bool isAfterOther = part != EBodyPart::None && current != command.timeStamp;
        const bool isAfterAttack = part == EBodyPart::Hands && nextAttack && *nextAttack < command.timeStamp;
        // On the player's own screen, the previous action ends a little earlier.
        const bool isTooEarly = !inputs.IsReadyFor(player.Player->EntityId, command.kind);
        const bool mustWait = command.timeStamp > frame || isAfterOther || isAfterAttack || isTooEarly;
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
    if (command.kind == ChangeWeapon) {
        StopDrawing(match, player.Player->EntityId);
    }
    if (command.kind == ThrowWeaponAway || command.kind == PickUpFists) { // needs an answer even if it has no effect
        const core::EntityId id = player.Player->EntityId;
        auto& inventory = *match.Get<core::EntitiesContext>().Get<inventory::PlayerInventory>(id);
        match.Get<match::IRemoteEventsSender>().OnUpdateInventory(id, inventory);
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
