#include "battle/input/HeldControls.h"

namespace battle {

using players::ECharacterState;
using players::EInputCommand;

HeldControls::HeldControls(PlayerControls& controls, const players::ILocalPlayerProvider& localPlayer,
                           const inventory::IKineticAbilitiesController& abilities,
                           const weapons::IWeaponDatabase& weapons, const weapons::IPlayerArmsHelper& arms)
    : _controls(controls), _localPlayer(localPlayer), _abilities(abilities), _weapons(weapons), _arms(arms) {
    _controls.Jump.Subscribe(_subscriptions, [this] {
        constexpr float PatienceSeconds = 0.15f;
        _jumpWishSeconds = PatienceSeconds;
    });
    _controls.Aim.Subscribe(_subscriptions, [this] {
        if (!_isAimHeld) {
            _wantsAim.reset();
            _controls.Send(EInputCommand::Aim);
        }
    });
}

void HeldControls::EarlyUpdate(float deltaTime) {
    const players::CharacterContext* context = _controls.Active();
    if (!context) {
        _jumpWishSeconds = 0;
        return;
    }
    Aim();
    SprintAndFly(context->CurrentState, deltaTime);
    Jump(*context, deltaTime); // last: of two commands in a frame the later one counts
}

void HeldControls::Aim() {
    if (const bool isHeld = _controls.Held.Aim; std::exchange(_isAimHeld, isHeld) != isHeld) {
        _wantsAim = isHeld;
        if (isHeld) {
            _controls.Aim();
        }
    }
    const core::EntityId self = _localPlayer.EntityId();
    const weapons::Weapon* weapon = _weapons.TryGet(self);
    const bool hasSights = weapon && weapon->WeaponInstance && !IsMeleeOrFists(weapon->WeaponInstance.get());
    if (_wantsAim && hasSights && weapon->WasAiming != *_wantsAim && !_arms.IsWeaponSelectionState(self)) {
        _controls.Send(EInputCommand::Aim, *_wantsAim ? 1 : 0);
    }
}

void HeldControls::SprintAndFly(ECharacterState state, float deltaTime) {
    constexpr float PatienceSeconds = 0.5f; // a sprint ends first
    const bool flies = _controls.Held.Fly && _controls.CanFly;
    const bool sprints = !flies && _controls.Held.Sprint;
    const bool isFlying = state == ECharacterState::JetpackFlying;
    _flyWishSeconds = !flies ? PatienceSeconds : isFlying ? 0 : _flyWishSeconds - deltaTime;
    if ((isFlying && !flies) || (state == ECharacterState::Sprint && !sprints)) {
        _controls.KineticAbilityDeactivate();
    } else if (flies && _flyWishSeconds > 0) {
        Choose(true);
        _controls.KineticAbilityActivate();
    } else if (sprints && state == ECharacterState::OnGround) {
        Choose(false);
        if (_abilities.CanSprint(_localPlayer.EntityId())) {
            _controls.KineticAbilityActivate();
        }
    }
}

void HeldControls::Choose(bool isJetpack) {
    if (_hasJetpack != isJetpack) {
        _controls.Send(EInputCommand::SelectKineticAbility, isJetpack ? 1 : 0);
        _hasJetpack = isJetpack;
    }
}

void HeldControls::Jump(const players::CharacterContext& context, float deltaTime) {
    const bool isOnFoot =
        context.CurrentState == ECharacterState::OnGround || context.CurrentState == ECharacterState::Sprint;
    if (_jumpWishSeconds > 0 && isOnFoot && context.PlayerRigidbody->IsGrounded) {
        _controls.Send(EInputCommand::Jump);
        _jumpWishSeconds = 0;
    }
    _jumpWishSeconds -= deltaTime;
}

} // namespace battle
