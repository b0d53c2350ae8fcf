#include "battle/input/PlayerKeys.h"

#include "inventory/ItemsConst.h"

#include <cmath>

namespace battle {

using platform::Key;
using players::ECharacterState;
using players::EInputCommand;

PlayerKeys::PlayerKeys(platform::Host& host, const ILocalPlayerProvider& localPlayer,
                       players::IPlayerInputHandler& input, const players::ICharacterContextDatabase& contexts,
                       inventory::IKineticAbilitiesController& abilities, const weapons::IFireModeController& fireModes,
                       match::WeaponHandling& hands, const weapons::IWeaponDatabase& weapons,
                       const weapons::IPlayerArmsHelper& arms, shell::IGameSettingsProvider& settings,
                       shell::ICameraSettings& cameraSettings, ICameraSwitchController& cameras,
                       PlayerControls& controls)
    : _host(host),
      _localPlayer(localPlayer),
      _input(input),
      _contexts(contexts),
      _abilities(abilities),
      _fireModes(fireModes),
      _hands(hands),
      _weapons(weapons),
      _arms(arms),
      _settings(settings),
      _cameraSettings(cameraSettings),
      _cameras(cameras),
      _controls(controls) {
    _controls.LootPickUp.Subscribe(_subscription, [this](core::EntityId loot) {
        _input.SetInputCommand(_self, EInputCommand::LootPickUp, loot.Value);
    });
}

void PlayerKeys::EarlyUpdate(float deltaTime) {
    _self = _localPlayer.EntityId();
    const players::CharacterContext* context = _contexts.TryGet(_self);
    if (!context || !context->IsActive()) {
        return;
    }
    ChangeView();
    Look(deltaTime);
    Walk(deltaTime);
    ChangeWeapon();
    UseWeapon();
    UseAbilities(context->CurrentState);
    Jump(*context, deltaTime); // last: of two commands in a frame the later one counts
}

void PlayerKeys::Look(float deltaTime) {
    constexpr float DegreesPerPixel = 0.09f;
    const core::Vector2 move = _host.Input().MouseMove() * (DegreesPerPixel * Sensitivity());
    if (_host.Input().IsMouseCaptured() && !players::IsEmpty(move)) {
        _input.SetLookInput(_self, {move.x, -move.y}, deltaTime);
    }
}

float PlayerKeys::Sensitivity() const {
    const shell::SensitivitySettingsData& settings = _settings.Data().SensitivitySettings;
    const weapons::Weapon* weapon = _weapons.TryGet(_self);
    if (!weapon || !weapon->WasAiming) {
        return settings.HipsSensitivity;
    }
    const bool isSniper = weapon->WeaponInstance && weapon->WeaponInstance->Type == inventory::EWeaponType::SniperRifle;
    return isSniper ? settings.SniperAimingSensitivity : settings.AimingSensitivity;
}

void PlayerKeys::Walk(float deltaTime) {
    const core::Vector2 move{_host.Input().Axis(Key::D, Key::A), _host.Input().Axis(Key::W, Key::S)};
    if (!players::IsEmpty(move)) {
        _input.SetMoveInput(_self, move, deltaTime);
    }
}

void PlayerKeys::UseAbilities(ECharacterState state) {
    using namespace inventory::ItemsConst;
    const platform::Input& input = _host.Input();
    if (input.WasPressed(Key::Q)) {
        _input.SetInputCommand(_self, EInputCommand::UseActiveAbility);
    }
    const bool wantsToFly = input.IsDown(Key::F);
    const bool wantsToSprint = !wantsToFly && input.IsDown(Key::Shift) && input.IsDown(Key::W);
    const auto use = [&](const inventory::AbilityId& ability, EInputCommand command) {
        if (_kineticAbility != ability) { // a loadout has but one of them, the keys both
            _abilities.SelectAbility(_self, ability);
            _kineticAbility = ability;
        }
        _input.SetInputCommand(_self, command);
    };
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

void PlayerKeys::Jump(const players::CharacterContext& context, float deltaTime) {
    constexpr float PatienceSeconds = 0.15f;
    _jumpWishSeconds = _host.Input().WasPressed(Key::Space) ? PatienceSeconds : _jumpWishSeconds - deltaTime;
    const bool isOnFoot =
        context.CurrentState == ECharacterState::OnGround || context.CurrentState == ECharacterState::Sprint;
    if (_jumpWishSeconds > 0 && isOnFoot && context.PlayerRigidbody->IsGrounded) {
        _input.SetInputCommand(_self, EInputCommand::Jump);
        _jumpWishSeconds = 0;
    }
}

void PlayerKeys::ChangeWeapon() {
    const platform::Input& input = _host.Input();
    if (input.WasPressed(Key::Digit1)) {
        _hands.Draw(_self, 1); // where a life begins with the first weapon
    } else if (input.WasPressed(Key::Digit2)) {
        _hands.Draw(_self, 0);
    } else if (input.Wheel() != 0) {
        const long notches = std::max(std::lround(std::abs(input.Wheel())), 1L);
        for (long i = 0; i < notches; ++i) {
            _hands.DrawNext(_self);
        }
    } else if (input.WasPressed(Key::Digit3)) {
        _hands.ThrowAway(_self);
    } else if (input.WasPressed(Key::Digit4)) {
        _hands.PickUpFists(_self);
    } else if (input.WasPressed(Key::E)) {
        _hands.PickUpWeapon(_self);
    }
}

void PlayerKeys::UseWeapon() {
    const platform::Input& input = _host.Input();
    if (input.WasPressed(Key::MouseLeft)) {
        _isTriggerPulled = input.IsMouseCaptured(); // or the click only takes the mouse
    }
    const auto press = [&](EInputCommand command, std::optional<int32_t> argument = {}) {
        _input.SetInputCommand(_self, command, argument);
    };
    if (_isTriggerPulled && input.IsDown(Key::MouseLeft)) {
        press(EInputCommand::FirePress);
    }
    Aim();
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
        const bool isManual = _fireModes.GetFireMode(_self) == Manual;
        press(EInputCommand::SetFireWeaponMode, static_cast<int32_t>(isManual ? Auto : Manual));
    }
}

// Also when hands that were busy are free again.
void PlayerKeys::Aim() {
    const platform::Input& input = _host.Input();
    if (input.WasPressed(Key::MouseRight)) {
        _isAimHeld = input.IsMouseCaptured();
        _controls.Aim();
    }
    _isAimHeld = _isAimHeld && input.IsDown(Key::MouseRight);
    const weapons::Weapon* weapon = _weapons.TryGet(_self);
    const bool hasSights = weapon && weapon->WeaponInstance && !IsMeleeOrFists(weapon->WeaponInstance.get());
    if (hasSights && weapon->WasAiming != _isAimHeld && !_arms.IsWeaponSelectionState(_self)) {
        _input.SetInputCommand(_self, EInputCommand::Aim, _isAimHeld ? 1 : 0);
    }
}

void PlayerKeys::ChangeView() {
    if (_host.Input().WasPressed(Key::V)) {
        const bool isFirstPerson = _cameraSettings.DefaultCamera() == CameraIds::Fps.ToText();
        _cameraSettings.SetDefaultCamera((isFirstPerson ? CameraIds::Tps : CameraIds::Fps).ToText());
        _cameras.SetDefaultCamera(false);
    }
}

} // namespace battle
