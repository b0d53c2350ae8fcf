#include "battle/input/HeldControls.h"

namespace battle {

using players::ECharacterState;
using players::EInputCommand;

HeldControls::HeldControls(PlayerControls& controls, const players::ILocalPlayerProvider& localPlayer,
                           const inventory::IKineticAbilitiesController& abilities,
                           const weapons::IWeaponDatabase& weapons, const weapons::IPlayerArmsHelper& arms,
                           const weapons::IArmsContextDatabase& hands, const players::IPlayerInputHandler& inputs,
                           const game::INetworkHelper& network)
    : _controls(controls),
      _localPlayer(localPlayer),
      _abilities(abilities),
      _weapons(weapons),
      _arms(arms),
      _hands(hands),
      _inputs(inputs),
      _network(network) {
    _controls.Jump.Subscribe(_subscriptions, [this] {
        constexpr float BufferSeconds = 0.15f;
        _jumpBufferSeconds = BufferSeconds;
    });
    constexpr float BusySeconds = 3; // enough to use a battery and draw the weapon again
    _controls.Reload.Subscribe(_subscriptions, [this] {
        if (_controls.Active()) {
            _reloadBufferSeconds = BusySeconds;
            Reload(0);
        }
    });
    const auto send = [this](EInputCommand command) {
        if (_controls.Active()) {
            constexpr float MaxSeconds = 1; // longer than a weapon change
            _waiting = command;
            _waitingSeconds = MaxSeconds;
            SendWaiting(0);
        }
    };
    _controls.UseActiveAbility.Subscribe(_subscriptions, [send] { send(EInputCommand::UseActiveAbility); });
    _controls.UseConsumable.Subscribe(_subscriptions, [send] { send(EInputCommand::UseConsumable); });
    _controls.QuickAttack.Subscribe(_subscriptions, [send] { send(EInputCommand::QuickAttack); });
    // Requests that still wait were meant for the weapon that the player now puts away again.
    _controls.ChangeWeapon.Subscribe(_subscriptions, [this] { _aimBufferSeconds = _reloadBufferSeconds = 0; });
    // Players who pull the trigger after asking for a reload or a melee attack want to shoot instead.
    _controls.Attack.Subscribe(_subscriptions, [this] {
        _reloadBufferSeconds = 0;
        if (_waiting == EInputCommand::QuickAttack) {
            _waiting = EInputCommand::None;
        }
    });
    _controls.Aim.Subscribe(_subscriptions, [this] {
        if (!_isAimHeld) {
            _wantsAim.reset();
            _aimBufferSeconds = _aimBufferSeconds > 0 ? 0 : BusySeconds; // a second press cancels the first
        }
    });
}

void HeldControls::EarlyUpdate(float deltaTime) {
    const players::CharacterContext* context = _controls.Active();
    if (!context) {
        _jumpBufferSeconds = _reloadBufferSeconds = _aimBufferSeconds = 0;
        _waiting = EInputCommand::None;
        return;
    }
    _aimRequest.SecondsToRetry -= deltaTime;
    _moveRequest.SecondsToRetry -= deltaTime;
    Aim(deltaTime);
    Reload(deltaTime);
    SendWaiting(deltaTime);
    SprintAndFly(context->CurrentState, deltaTime);
    // Last, so that a jump replaces the other commands of this frame, and not the other way round.
    Jump(*context, deltaTime);
}

bool HeldControls::ShouldRequest(PendingRequest& request, int32_t value) const {
    constexpr float SecondsToRetry = 0.5f;
    if (request.Value == value && request.SecondsToRetry > 0) {
        return false;
    }
    request = {value, _network.IsSimulationEnabled(_localPlayer.EntityId()) ? 0 : SecondsToRetry};
    return true;
}

void HeldControls::Aim(float deltaTime) {
    if (const bool isHeld = _controls.Held.Aim; std::exchange(_isAimHeld, isHeld) != isHeld) {
        _wantsAim = isHeld;
        if (isHeld) {
            _controls.Aim();
        }
    }
    const core::EntityId self = _localPlayer.EntityId();
    const weapons::Weapon* weapon = _weapons.TryGet(self);
    const inventory::WeaponInstance* gun = weapon ? weapon->WeaponInstance.get() : nullptr;
    const bool hasSights = gun && !IsMeleeOrFists(gun);
    // Players reload an empty weapon as soon as they have drawn it. Sights raised before that would be lowered at once.
    const bool isAboutToReload = gun && gun->MagazineAmount == 0 && gun->MagazineStorage > 0 &&
                                 !_arms.IsReloadingState(self) && !_arms.IsAttackState(self);
    const bool canAim = hasSights && !isAboutToReload && _arms.CanAim(self);
    if (_wantsAim && canAim && weapon->WasAiming != *_wantsAim && ShouldRequest(_aimRequest, *_wantsAim)) {
        _controls.Send(EInputCommand::Aim, *_wantsAim ? 1 : 0);
    }
    if (_aimBufferSeconds > 0 && canAim) {
        _controls.Send(EInputCommand::Aim);
        _aimBufferSeconds = 0;
    }
    _aimBufferSeconds -= deltaTime;
}

void HeldControls::Reload(float deltaTime) {
    const core::EntityId self = _localPlayer.EntityId();
    if (_reloadBufferSeconds > 0 && (_arms.CanAim(self) || _arms.IsAttackState(self))) { // a weapon is in hand
        _controls.Send(EInputCommand::Reload);
        _reloadBufferSeconds = 0;
    }
    _reloadBufferSeconds -= deltaTime;
}

void HeldControls::SendWaiting(float deltaTime) {
    _waitingSeconds -= deltaTime;
    if (_waitingSeconds < 0) { // the player keeps changing weapons
        _waiting = EInputCommand::None;
    }
    if (_waiting == EInputCommand::None) {
        return;
    }
    const core::EntityId self = _localPlayer.EntityId();
    const bool isChangingWeapon = _arms.IsWeaponSelectionState(self) && !_hands.Get(self)->IsUsing();
    if (!isChangingWeapon || _inputs.IsReadyFor(self, _waiting)) {
        _controls.Send(std::exchange(_waiting, EInputCommand::None));
    }
}

void HeldControls::SprintAndFly(ECharacterState state, float deltaTime) {
    constexpr float BufferSeconds = 0.5f; // how long a flight may wait to start; enough for a sprint to end first
    const bool flies = _controls.Held.Fly && _controls.CanFly;
    const bool sprints = !flies && _controls.Held.Sprint;
    const bool isFlying = state == ECharacterState::JetpackFlying;
    _flyBufferSeconds = !flies ? BufferSeconds : isFlying ? 0 : _flyBufferSeconds - deltaTime;
    if (!flies && !sprints) {
        _hasJetpack.reset(); // each press selects again, because the last selection may have been lost online
    }
    constexpr int32_t StopRequest = 0;
    constexpr int32_t FlyRequest = 1;
    constexpr int32_t SprintRequest = 2;
    if ((isFlying && !flies) || (state == ECharacterState::Sprint && !sprints)) {
        if (ShouldRequest(_moveRequest, StopRequest)) {
            _controls.KineticAbilityDeactivate();
        }
    } else if (flies && _flyBufferSeconds > 0) {
        Choose(true);
        if (ShouldRequest(_moveRequest, FlyRequest)) {
            _controls.KineticAbilityActivate();
        }
    } else if (sprints && state == ECharacterState::OnGround) {
        Choose(false);
        if (_abilities.CanSprint(_localPlayer.EntityId()) && ShouldRequest(_moveRequest, SprintRequest)) {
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
    if (_jumpBufferSeconds > 0 && isOnFoot && context.PlayerRigidbody->IsGrounded) {
        _controls.Send(EInputCommand::Jump);
        _jumpBufferSeconds = 0;
    }
    // A player who has landed early, e.g. on a crate, can't jump again at once. The jump waits for that, however long.
    if (!context.PlayerRigidbody->IsGrounded) {
        _jumpBufferSeconds -= deltaTime;
    }
}

} // namespace battle
