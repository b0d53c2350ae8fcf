/*
 * Keeps the current spread of each held weapon in its Accuracy record. Update first lets recoil
 * fade and then combines it with a base value, which follows movement in normal mode and is zero
 * while aiming. Attacks raise the recoil through AddRecoil, and the signal handlers clear it or
 * restart the base value through Begin.
 */
#include "weapons/attacks/WeaponAccuracy.h"

namespace weapons {

void WeaponAccuracySystem::Update(float deltaTime) {
    // While accuracy is switched off, the stored values stay as they are and recoil doesn't fade.
    if (!_settings.AccuracyEnabled) {
        return;
    }
    for (auto&& [id, weapon] : _weapons.All()) {
        WeaponAccuracy& accuracy = weapon.Accuracy;
        if (!weapon.WeaponInstance) {
            accuracy = {};
            continue;
        }
        // Must come before both branches, so that they use the recoil of this frame.
        ReduceRecoil(weapon, deltaTime);
        if (weapon.AccuracyType == EWeaponAccuracyType::Aiming) {
            accuracy.BaseAccuracy = 0;
            accuracy.Accuracy = std::min(accuracy.Recoil, _settings.AccuracyLimit) * _settings.AccuracyAimingModifier;
        } else {
            FollowMovement(id, weapon, deltaTime);
        }
    }
}

// Moves BaseAccuracy linearly between the standing value and the running value, and adds the
// recoil. With StandingAccuracy 1, RunAccuracy 3 and RunAccuracyMultiplier 2, change is 1, so
// running leads from 1 to 2 in TransitionToRunTime. A positive IgnoreRunAccuracyFlag makes a
// moving player count as standing.
void WeaponAccuracySystem::FollowMovement(core::EntityId playerId, Weapon& weapon, float deltaTime) {
    const players::CharacterModel& character = _characters.Get(playerId)->Character->CurrentModel;
    const inventory::WeaponAccuracy& own = weapon.WeaponInstance->Accuracy;
    WeaponAccuracy& accuracy = weapon.Accuracy;
    const float standing = own.StandingAccuracy;
    const float change = (own.RunAccuracy - standing) / character.RunAccuracyMultiplier;
    accuracy.BaseAccuracy =
        character.IgnoreRunAccuracyFlag <= 0 && IsMoving(playerId)
            ? std::min(accuracy.BaseAccuracy + change / own.TransitionToRunTime * deltaTime, standing + change)
            : std::max(accuracy.BaseAccuracy - change / own.TransitionToStandingTime * deltaTime, standing);
    // BaseAccuracyMultiplier divides the base value only; recoil is added in full afterwards.
    accuracy.Accuracy =
        std::min(accuracy.BaseAccuracy / character.BaseAccuracyMultiplier + accuracy.Recoil, _settings.AccuracyLimit);
}

void WeaponAccuracySystem::ReduceRecoil(Weapon& weapon, float deltaTime) {
    const inventory::WeaponAccuracy& own = weapon.WeaponInstance->Accuracy;
    WeaponAccuracy& accuracy = weapon.Accuracy;
    // The weapon's RecoilTime is a delay, and the one in the record is the time since the last
    // attack. Recoil starts to fade only when the delay is over.
    if (accuracy.RecoilTime < own.RecoilTime) {
        accuracy.RecoilTime += deltaTime;
    } else {
        accuracy.Recoil = std::max(accuracy.Recoil - own.RunAccuracy * own.Stabilization * deltaTime, 0.0f);
    }
}

void WeaponAccuracySystem::AddRecoil(Weapon& weapon, float multiplier) {
    const inventory::WeaponAccuracy& own = weapon.WeaponInstance->Accuracy;
    weapon.Accuracy.Recoil =
        std::min(weapon.Accuracy.Recoil + own.RunAccuracy * own.Recoil * multiplier, _settings.RecoilLimit);
    // Restarts the delay in ReduceRecoil, so recoil doesn't fade during rapid fire with shorter
    // pauses than that.
    weapon.Accuracy.RecoilTime = 0;
}

void WeaponAccuracySystem::OnWeaponChanged(const WeaponChangedSignal& signal) {
    _weapons.Get(signal.PlayerId)->Accuracy.Recoil = 0;
    Begin(signal.PlayerId, EWeaponAccuracyType::Normal);
}

void WeaponAccuracySystem::OnWeaponAiming(const WeaponAimingSignal& signal) {
    const inventory::WeaponInstance* weapon = _weapons.Get(signal.PlayerId)->WeaponInstance.get();
    // Shotguns and empty hands stay in normal mode even when the player aims.
    const bool hasSights = weapon && weapon->Type != inventory::EWeaponType::Shotgun;
    Begin(signal.PlayerId, signal.IsAiming && hasSights ? EWeaponAccuracyType::Aiming : EWeaponAccuracyType::Normal);
}

void WeaponAccuracySystem::OnWeaponReloading(const WeaponReloadingSignal& signal) {
    _weapons.Get(signal.PlayerId)->Accuracy.Recoil = 0;
}

// Sets the base value at once, without the gradual transition. In aiming mode the next Update
// replaces it with zero. Without a weapon only the type changes, as there is no accuracy data to
// start from.
void WeaponAccuracySystem::Begin(core::EntityId playerId, EWeaponAccuracyType type) {
    Weapon& weapon = *_weapons.Get(playerId);
    weapon.AccuracyType = type;
    if (weapon.WeaponInstance) {
        const inventory::WeaponAccuracy& own = weapon.WeaponInstance->Accuracy;
        weapon.Accuracy.BaseAccuracy = IsMoving(playerId) ? own.RunAccuracy : own.StandingAccuracy;
    }
}

bool WeaponAccuracySystem::IsMoving(core::EntityId playerId) const {
    return _movement.IsMoving(*_characters.Get(playerId));
}

} // namespace weapons
