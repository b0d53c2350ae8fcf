/*
 * Translates keyboard and mouse into look, move and command input for the viewed player.
 * EarlyUpdate runs the steps in a fixed order each frame and does nothing unless that player is
 * local and active and the camera isn't free. Most keys become commands on the input service,
 * while changing weapons goes straight to the hands. Three things last between frames: whether the
 * trigger counts as pulled, which kinetic ability is selected, and how long a wish to jump still
 * holds.
 */
#include "sandbox/Person.h"

#include "inventory/ItemsConst.h"

namespace sandbox {

using platform::Key;
using players::ECharacterState;
using players::EInputCommand;

void Person::EarlyUpdate(float deltaTime) {
    const players::CharacterContext* context = _contexts.TryGet(_viewpoint.player);
    // The context is missing when the viewed id has no character; the null check here also guards
    // the uses of it further down.
    const bool isLocal = context && context->Player->Type == players::EPlayerType::Local;
    if (!isLocal || !context->IsActive() || _viewpoint.view == EView::Free) {
        return;
    }
    Look(deltaTime);
    Walk(deltaTime);
    ChangeWeapon();
    UseWeapon();
    UseAbilities(context->CurrentState);
    Jump(*context, deltaTime); // last: of two commands in a frame the later one counts
}

void Person::Look(float deltaTime) {
    constexpr float DegreesPerPixel = 0.09f;
    // At a sensitivity of 1, 100 pixels turn the view by 9 degrees.
    const core::Vector2 move = _host.Input().MouseMove() * (DegreesPerPixel * Sensitivity());
    if (_host.Input().IsMouseCaptured() && !players::IsEmpty(move)) {
        _input.SetLookInput(_viewpoint.player, {move.x, -move.y}, deltaTime);
    }
}

float Person::Sensitivity() const {
    const shell::SensitivitySettingsData& settings = _settings.Data().SensitivitySettings;
    const weapons::Weapon* weapon = _weapons.TryGet(_viewpoint.player);
    // Without a weapon, or with one that isn't aimed, the hip value applies.
    if (!weapon || !weapon->WasAiming) {
        return settings.HipsSensitivity;
    }
    // An aimed weapon without an instance falls back to the ordinary aiming value.
    const bool isSniper = weapon->WeaponInstance && weapon->WeaponInstance->Type == inventory::EWeaponType::SniperRifle;
    return isSniper ? settings.SniperAimingSensitivity : settings.AimingSensitivity;
}

void Person::Walk(float deltaTime) {
    const core::Vector2 move{_host.Input().Axis(Key::D, Key::A), _host.Input().Axis(Key::W, Key::S)};
    if (!players::IsEmpty(move)) {
        _input.SetMoveInput(_viewpoint.player, move, deltaTime);
    }
}

void Person::UseAbilities(ECharacterState state) {
    using namespace inventory::ItemsConst;
    const platform::Input& input = _host.Input();
    if (input.WasPressed(Key::Q)) {
        _input.SetInputCommand(_viewpoint.player, EInputCommand::UseActiveAbility);
    }
    const bool wantsToFly = input.IsDown(Key::F);
    // Flying wins over sprinting when both are asked for, and sprinting needs the forward key as
    // well.
    const bool wantsToSprint = !wantsToFly && input.IsDown(Key::Shift) && input.IsDown(Key::W);
    const auto use = [&](const inventory::AbilityId& ability, EInputCommand command) {
        // Selects only on a change, so that holding a key doesn't select the same ability again
        // and again. The selection comes before the command, which carries no ability of its own.
        if (_kineticAbility != ability) { // a loadout has but one of them, the sandbox both
            _abilities.SelectAbility(_viewpoint.player, ability);
            _kineticAbility = ability;
        }
        _input.SetInputCommand(_viewpoint.player, command);
    };
    // Stopping is checked before starting, and one branch runs per frame. Pressing F during a
    // sprint makes wantsToSprint false, so this frame ends the sprint; the jetpack starts in a
    // later frame, once the state is no longer Sprint.
    if (state == ECharacterState::JetpackFlying && !wantsToFly) {
        use(JetpackAbility, EInputCommand::KineticAbilityDeactivate);
    } else if (state == ECharacterState::Sprint && !wantsToSprint) {
        use(SprintAbility, EInputCommand::KineticAbilityDeactivate);
    } else if (state != ECharacterState::JetpackFlying && wantsToFly) {
        use(JetpackAbility, EInputCommand::KineticAbilityActivate);
    } else if (state == ECharacterState::OnGround && wantsToSprint) {
        use(SprintAbility, EInputCommand::KineticAbilityActivate);
    }
}

void Person::Jump(const players::CharacterContext& context, float deltaTime) {
    constexpr float PatienceSeconds = 0.15f;
    // A press stays wanted for 0.15 seconds, so one made shortly before landing still counts:
    // touching down 0.1 seconds later leaves 0.05, and the jump follows.
    _jumpWishSeconds = _host.Input().WasPressed(Key::Space) ? PatienceSeconds : _jumpWishSeconds - deltaTime;
    const bool isOnFoot =
        context.CurrentState == ECharacterState::OnGround || context.CurrentState == ECharacterState::Sprint;
    if (_jumpWishSeconds > 0 && isOnFoot && context.PlayerRigidbody->IsGrounded) {
        _input.SetInputCommand(_viewpoint.player, EInputCommand::Jump);
        // Spends the wish, or the same press could ask for a second jump while the body is still
        // grounded.
        _jumpWishSeconds = 0;
    }
}

void Person::ChangeWeapon() {
    const platform::Input& input = _host.Input();
    // One change per frame, the first match winning: a digit 1 or 2 goes before the wheel, and the
    // wheel before the other keys. Either direction of the wheel draws the next weapon.
    if (input.WasPressed(Key::Digit1)) {
        _hands.Draw(_viewpoint.player, 1); // where a life begins with the first weapon
    } else if (input.WasPressed(Key::Digit2)) {
        _hands.Draw(_viewpoint.player, 0);
    } else if (input.Wheel() != 0) {
        _hands.DrawNext(_viewpoint.player);
    } else if (input.WasPressed(Key::Digit3)) {
        _hands.ThrowAway(_viewpoint.player);
    } else if (input.WasPressed(Key::Digit4)) {
        _hands.PickUpFists(_viewpoint.player);
    } else if (input.WasPressed(Key::E)) {
        _hands.PickUpWeapon(_viewpoint.player);
    }
}

void Person::UseWeapon() {
    const platform::Input& input = _host.Input();
    if (input.WasPressed(Key::MouseLeft)) {
        // Decided once at the press and kept while the button is held, so a click made without the
        // mouse captured fires nothing until the button is pressed anew.
        _isTriggerPulled = input.IsMouseCaptured(); // or the click only takes the mouse
    }
    const auto press = [&](EInputCommand command, std::optional<int32_t> argument = {}) {
        _input.SetInputCommand(_viewpoint.player, command, argument);
    };
    // Sent in every frame the button is down, unlike the commands below, which go out once per
    // press.
    if (_isTriggerPulled && input.IsDown(Key::MouseLeft)) {
        press(EInputCommand::FirePress);
    }
    if (input.WasPressed(Key::MouseRight)) {
        press(EInputCommand::Aim);
    }
    if (input.WasPressed(Key::R)) {
        press(EInputCommand::Reload);
    }
    if (input.WasPressed(Key::C)) {
        press(EInputCommand::QuickAttack);
    }
    if (input.WasPressed(Key::G)) {
        press(EInputCommand::UseConsumable);
    }
    if (input.WasPressed(Key::B)) {
        using enum weapons::EWeaponFireMode;
        // Anything other than Manual switches to Manual, and Manual to Auto. The new mode travels
        // as the command's number.
        const bool isManual = _fireModes.GetFireMode(_viewpoint.player) == Manual;
        press(EInputCommand::SetFireWeaponMode, static_cast<int32_t>(isManual ? Auto : Manual));
    }
}

} // namespace sandbox
