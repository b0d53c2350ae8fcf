/*
 * Turns input events and stick values into calls on the input handler for the local player. Events
 * go through Send, which drops a command unless Active returns a player and both IsAllowed and
 * IsApplicable agree. EarlyUpdate clears the frame's values, lets the handlers of OnSteer fill
 * them in, and then passes on movement and look without those checks for single commands.
 */
#include "battle/input/Controls.h"

#include "weapons/Arms.h"

namespace battle {

using players::EInputCommand;

PlayerControls::PlayerControls(const players::ILocalPlayerProvider& localPlayer, players::IPlayerInputHandler& input,
                               const core::EntitiesContext& entities, const game::IGameplayTypeProvider& gameplay,
                               const match::IGameOverController& gameOver, const IPlayerControlsHelper& helper,
                               const shell::MatchPause& pause)
    : _localPlayer(localPlayer),
      _input(input),
      _entities(entities),
      _gameplay(gameplay),
      _gameOver(gameOver),
      _helper(helper),
      _pause(pause) {
    // The other requests aren't listed, because HeldControls sends them at the right moment.
    const std::pair<core::Event<>&, EInputCommand> events[] = {
        {KineticAbilityActivate, EInputCommand::KineticAbilityActivate},
        {KineticAbilityDeactivate, EInputCommand::KineticAbilityDeactivate},
        {Attack, EInputCommand::FirePress},
        {ChangeWeapon, EInputCommand::ChangeWeapon}};
    for (const auto& [event, command] : events) {
        // The handler needs its own copy of the command, because the array is gone when the
        // constructor returns.
        event.Subscribe(_subscriptions, [this, sent = command] { Send(sent); });
    }
    SetWeaponFireMode.Subscribe(_subscriptions, [this](weapons::EWeaponFireMode mode) {
        Send(EInputCommand::SetFireWeaponMode, static_cast<int32_t>(mode));
    });
    SetAimingAssist.Subscribe(_subscriptions,
                              [this](bool isOn) { Send(EInputCommand::SetAimingAssist, isOn ? 1 : 0); });
    LootPickUp.Subscribe(_subscriptions, [this](core::EntityId loot) { Send(EInputCommand::LootPickUp, loot.Value); });
}

const players::CharacterContext* PlayerControls::Active() const {
    const auto* context = _entities.TryGet<players::CharacterContext>(_localPlayer.EntityId());
    const bool isEnabled =
        !IsAway && !_pause.IsInputPaused() && _gameplay.GameplayType() != game::EGameplayType::Replay;
    return context && context->IsActive() && isEnabled ? context : nullptr;
}

void PlayerControls::Send(EInputCommand command, std::optional<int32_t> argument) {
    if (Active() && IsAllowed(command) && IsApplicable(command, argument)) {
        _input.SetInputCommand(_localPlayer.EntityId(), command, argument);
    }
}

bool PlayerControls::IsApplicable(EInputCommand command, std::optional<int32_t> argument) const {
    const core::EntityId self = _localPlayer.EntityId();
    if (IsAttack(command) || command == EInputCommand::UseConsumable || command == EInputCommand::SetViewOffset) {
        return !_gameOver.GameIsOver();
    }
    switch (command) {
    case EInputCommand::UseActiveAbility: {
        const auto* arms = _entities.TryGet<weapons::ArmsContext>(self);
        // Without an arms context the ability is allowed; only a current Aim command or the end of
        // the game blocks it.
        return !_gameOver.GameIsOver() && !(arms && arms->Command == weapons::EArmsCommand::Aim);
    }
    case EInputCommand::Aim: {
        const auto* pending = _entities.TryGet<players::UnprocessedPlayerInputRudp>(self);
        // A missing argument doesn't equal 0, so a toggle counts as a start and is refused after
        // the game is over, while an explicit 0 still gets through.
        const bool isEnd = argument == 0;
        return (isEnd || !_gameOver.GameIsOver()) &&
               !(pending && pending->InputCommand == EInputCommand::UseActiveAbility);
    }
    default:
        return true;
    }
}

void PlayerControls::EarlyUpdate(float deltaTime) {
    // Cleared before the check, so that nothing stays held or steered from an earlier frame while
    // input is ignored. Turns added outside OnSteer are lost here too.
    Move = Look = {};
    Held = {};
    _turn = {};
    if (!Active()) {
        return;
    }
    OnSteer(deltaTime);
    Held.Aim &= !_gameOver.GameIsOver(); // aiming ends with the match, even if the button is still held
    const core::EntityId self = _localPlayer.EntityId();
    const core::Vector2 move = Move.AsVector2();
    // The limit applies to Look alone, and the turn is added afterwards. With a sensitivity of 2
    // and a limit of 10 degrees, a Look worth 30 degrees is cut to 10, and a turn of 5 in the same
    // direction adds 10, which gives 20.
    const core::Vector2 look = _helper.ApplySensitivityAndLimit(Look.AsVector2()) + _turn * _helper.Sensitivity();
    if (CanMove && !players::IsEmpty(move)) {
        _input.SetMoveInput(self, move, deltaTime);
    }
    if (!players::IsEmpty(look)) {
        _input.SetLookInput(self, look, deltaTime);
    }
}

} // namespace battle
