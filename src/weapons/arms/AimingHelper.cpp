#include "weapons/arms/AimingHelper.h"

#include "inventory/Attachments.h"
#include "weapons/WeaponSignals.h"

namespace weapons {

using players::IAnimatorController;

bool AimingHelper::IsAiming(core::EntityId playerId) const {
    return _arms.Get(playerId)->Weapon->WasAiming;
}

void AimingHelper::ChangeAiming(core::EntityId playerId) {
    const inventory::WeaponInstance* weapon = _arms.Get(playerId)->Weapon->WeaponInstance.get();
    if (!weapon || IsMeleeOrFists(weapon)) {
        return;
    }
    if (IsAiming(playerId)) {
        StopAiming(playerId);
    } else {
        StartAiming(playerId);
    }
}

void AimingHelper::StartAiming(core::EntityId playerId) {
    const ArmsContext& arms = *_arms.Get(playerId);
    if (!std::exchange(arms.Weapon->WasAiming, true)) {
        Show(arms, true);
    }
}

void AimingHelper::StopAiming(core::EntityId playerId) {
    const ArmsContext& arms = *_arms.Get(playerId);
    if (std::exchange(arms.Weapon->WasAiming, false)) {
        Show(arms, false);
    }
}

void AimingHelper::PauseAiming(core::EntityId playerId) {
    if (IsAiming(playerId)) {
        Show(*_arms.Get(playerId), false);
    }
}

void AimingHelper::RestoreAiming(core::EntityId playerId) {
    if (IsAiming(playerId)) {
        Show(*_arms.Get(playerId), true);
    } else if (_remote) { // the player may have lowered the weapon since PauseAiming
        _remote->OnUpdateWeaponComponent(playerId, *_arms.Get(playerId)->Weapon);
    }
}

void AimingHelper::Show(const ArmsContext& arms, bool isAiming) {
    const inventory::WeaponInstance* weapon = arms.Weapon->WeaponInstance.get();
    const bool looksThroughScope =
        weapon && weapon->Type == inventory::EWeaponType::SniperRifle && !HasTacticalScope(*weapon);
    // A scope that fills the screen hides the weapon. If it were raised, it would block the view when it reappears.
    Animate(_animator, arms, &IAnimatorController::SetAimingState, isAiming && !looksThroughScope);
    _bus.Fire(WeaponAimingSignal{arms.PlayerId, isAiming});
    if (_remote) {
        _remote->OnUpdateWeaponComponent(arms.PlayerId, *arms.Weapon);
    }
    if (isAiming && arms.Type == EArmsType::Fps && looksThroughScope) {
        Animate(_animator, arms, &IAnimatorController::SetEnabled, false);
    }
}

} // namespace weapons
