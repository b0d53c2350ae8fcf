#include "weapons/attacks/FireModeController.h"

namespace weapons {

static bool SupportsAutoFire(const inventory::WeaponInstance* weapon) {
    return !weapon || !IsSet(weapon->Flags, inventory::EWeaponFlags::AutoFireModeDisabled);
}

void ManualFireModeStrategy::OnFireUpdate(core::EntityId playerId, bool fire, float) {
    if (fire) {
        _arms.Attack(playerId, false);
    }
}

void AutoFireModeStrategy::OnTarget(core::EntityId playerId) {
    if (!_secondsLeft) {
        _delay = _weapons.Get(playerId)->WeaponInstance->DelayBeforeAutoShooting;
        _secondsLeft = _delay;
    }
}

void AutoFireModeStrategy::OnFireUpdate(core::EntityId playerId, bool fire, float deltaTime) {
    if (!SupportsAutoFire(_weapons.Get(playerId)->WeaponInstance.get())) {
        StopFire(playerId); // also stops automatic fire that began with the previous weapon
        return _manual.OnFireUpdate(playerId, fire, deltaTime);
    }
    if (!_secondsLeft) {
        return;
    }
    _secondsLeft = std::max(*_secondsLeft - deltaTime, 0.0f);
    const bool isOver = *_secondsLeft == 0;
    _weapons.Get(playerId)->AutoFireProgress = isOver ? 0 : *_secondsLeft / _delay;
    if (isOver) {
        _arms.Attack(playerId, false);
    }
}

void AutoFireModeStrategy::StopFire(core::EntityId playerId) {
    _secondsLeft.reset();
    _weapons.Get(playerId)->AutoFireProgress = -1;
}

void FireModeController::FirePress(core::EntityId playerId) {
    Of(playerId).FireCommand = true;
}

bool FireModeController::IsAutoFireModeSupported(core::EntityId playerId) const {
    return SupportsAutoFire(_weapons.Get(playerId)->WeaponInstance.get());
}

void FireModeController::SetFireMode(core::EntityId playerId, EWeaponFireMode fireMode) {
    if (fireMode != EWeaponFireMode::Auto && fireMode != EWeaponFireMode::Manual) {
        core::Logger::LogWarning("There is no fire mode {0}.", fireMode);
        return;
    }
    FireModeModel& model = Of(playerId);
    const EWeaponFireMode previous = model.FireMode;
    if (fireMode == previous) {
        return;
    }
    model.FireModeStrategy->StopFire(playerId);
    model.FireMode = fireMode;
    model.FireModeStrategy = Create(fireMode);
    _bus.Fire(FireModeChangedSignal{playerId, previous, fireMode});
}

EWeaponFireMode FireModeController::GetFireMode(core::EntityId playerId) const {
    return Of(playerId).FireMode;
}

std::unique_ptr<IFireModeStrategy> FireModeController::Create(EWeaponFireMode fireMode) {
    if (fireMode == EWeaponFireMode::Auto) {
        return std::make_unique<AutoFireModeStrategy>(_arms, _weapons);
    }
    return std::make_unique<ManualFireModeStrategy>(_arms);
}

void FireModeController::OnAdded(const players::PlayerAddedSignal& signal) {
    FireModeModel& model = Of(signal.Player.EntityId);
    model.FireModeStrategy = Create(model.FireMode);
}

void FireModeController::Update(float deltaTime) {
    if (!_isEnabled) {
        return;
    }
    for (auto&& [id, weapon] : _weapons.All()) {
        FireModeModel& model = weapon.FireModeModel;
        const bool isHeld = std::exchange(model.FireCommand, false);
        if (std::exchange(model.FireCommandPrev, isHeld) && !isHeld) {
            model.FireModeStrategy->StopFire(id);
        }
        model.FireModeStrategy->OnFireUpdate(id, isHeld, deltaTime);
    }
}

void FireModeController::OnDamageableUnderRay(core::EntityId playerId, core::EntityId damageableId, float distance) {
    const bool isTarget = damageableId != playerId && _damageables.IsAtNormalDistance(playerId, distance) &&
                          _damageables.IsNotDeadAndIsEnemy(damageableId, playerId);
    IFireModeStrategy& strategy = *Of(playerId).FireModeStrategy;
    if (isTarget) {
        strategy.OnTarget(playerId);
    } else {
        strategy.StopFire(playerId);
    }
}

void FireModeController::OnDamageableExitRay(core::EntityId playerId, core::EntityId) {
    Of(playerId).FireModeStrategy->StopFire(playerId);
}

void FireModeController::OnPlayerDead(const players::PlayerDeadSignal& signal) {
    if (const Weapon* weapon =
            _weapons.TryGet(signal.Player.EntityId)) { // null if an earlier listener has removed the player
        weapon->FireModeModel.FireModeStrategy->StopFire(signal.Player.EntityId);
    }
}

void FireModeController::OnGameOver(const match::GameOverSignal&) {
    _isEnabled = false;
    for (auto&& [id, weapon] : _weapons.All()) {
        weapon.FireModeModel.FireModeStrategy->StopFire(id);
    }
}

} // namespace weapons
