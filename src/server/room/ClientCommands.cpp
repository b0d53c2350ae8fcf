#include "server/room/ClientCommands.h"

#include "inventory/AbilityControllers.h"
#include "inventory/Inventory.h"
#include "inventory/Loot.h"
#include "match/RemoteEventsSender.h"

namespace server {

using players::EInputCommand;

void ClientCommands::Add(const Command& command) {
    if (_limit.Take()) { // commands above the limit are dropped
        _waiting.push_back(command);
    }
}

/// Whether the command is for the player's hands, which accept only one at a time.
static bool NeedsHands(EInputCommand command) {
    using enum EInputCommand;
    return command == QuickAttack || command == Aim || command == Reload || command == ChangeWeapon ||
           command == UseActiveAbility || command == UseConsumable || command == ThrowWeaponAway ||
           command == PickUpFists;
}

void ClientCommands::Apply(core::Container& match, const players::CharacterContext& player, int32_t frame,
                           std::optional<int32_t> nextAttack, float stepSeconds) {
    constexpr float MaxSeconds = 0.1f; // in case the frame is lost
    _limit.Refill(stepSeconds);
    Repeat(match, player, stepSeconds);
    const auto& inputs = match.Get<players::IPlayerInputHandler>();
    std::optional<int32_t> handsFrame; // whose commands for the hands are executed in this step
    for (Command& command : std::exchange(_waiting, {})) {
        command.waitedSeconds += stepSeconds;
        bool mustWait = command.timeStamp > frame;
        if (NeedsHands(command.kind)) {
            const bool isAfterAttack = nextAttack && *nextAttack < command.timeStamp;
            // On the player's own screen, the previous action ends a little earlier.
            const bool isTooEarly = !inputs.IsReadyFor(player.Player->EntityId, command.kind);
            mustWait |= isAfterAttack || isTooEarly || handsFrame.value_or(command.timeStamp) != command.timeStamp;
            handsFrame = handsFrame.value_or(command.timeStamp);
        }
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
