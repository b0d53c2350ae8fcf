/*
 * Carries out attacks for guns, launchers that lock on to targets, and melee weapons, and chooses
 * between them. FirstAttack starts afresh, and NextAttack continues from the time left in
 * ArmsContext::Pause, to which AddPause adds the wait after each shot or blow. ShootingStrategy
 * holds the burst logic, and TargetCaptureShootingStrategy changes only the size of a burst and
 * where its rounds go. QuickAttackStrategyDecorator switches between a standard and a quick
 * strategy.
 */
#include "weapons/strategies/ShootingStrategies.h"

#include "core/Errors.h"
#include "players/character/Character.h"

namespace weapons {

using inventory::EWeaponType;
using inventory::WeaponInstance;

namespace {

/// Adds a pause that starts when the previous one ended, which is usually between two frames. After a very long frame,
/// only part of the missed time is made up for.
void AddPause(ArmsContext& context, float seconds) {
    constexpr float MaxCatchUp = 0.1f; // longest delay to make up for, in seconds
    // A pause of -0.03 plus 0.1 s gives 0.07, so the delay is made up for. After a stall, -0.5 is
    // first raised to -0.1 and gives 0.
    context.Pause = std::max(context.Pause, -MaxCatchUp) + seconds;
}

} // namespace

void ShootingStrategy::FirstAttack(ArmsContext& context) {
    // Drops any time left over from before, which would otherwise delay this attack or cause extra
    // shots. The counter makes Shoot begin a new burst.
    context.Pause = 0;
    context.Weapon->RoundsInBurstCounter = 0;
    Shoot(context);
}

bool ShootingStrategy::NextAttack(ArmsContext& context) {
    if (!HasAmmoInMagazine(context.Weapon->WeaponInstance.get())) {
        return false;
    }
    do { // a long frame can contain several shots
        // With a pause of -0.1 and 0.04 s between shots, the pause goes to -0.06, -0.02 and 0.02,
        // so three shots are fired in this frame. The magazine is checked again after each.
        Shoot(context);
    } while (context.Pause < 0 && HasAmmoInMagazine(context.Weapon->WeaponInstance.get()));
    return true;
}

void ShootingStrategy::Shoot(ArmsContext& context) {
    Weapon& weapon = *context.Weapon;
    const WeaponInstance& gun = *weapon.WeaponInstance;
    const bool hasBursts = gun.BurstModeRoundsNumber > 1;
    // Zero means that no burst is under way. A burst of three counts 3, 2, 1, 0: the first two
    // shots are followed by the normal pause, the third by the burst timeout. Without bursts, the
    // counter is back at 0 after each shot.
    if (weapon.RoundsInBurstCounter == 0) {
        weapon.RoundsInBurstCounter = hasBursts ? GetBurstRoundNumber(weapon) : 1;
    }
    ShootOneBullet(context);
    --weapon.RoundsInBurstCounter;
    const bool isBurstOver = hasBursts && weapon.RoundsInBurstCounter == 0;
    AddPause(context, (isBurstOver ? gun.BurstModeTimeout : gun.PauseAfterFire()) *
                          context.Character->CurrentModel.RangedPauseAfterFireMultiplier);
}

bool ShootingStrategy::ShootingNeedToComplete(const ArmsContext& context) const {
    return context.Weapon->UninterruptedBurst && context.Weapon->RoundsInBurstCounter > 0;
}

void ShootingStrategy::Stop(ArmsContext& context) {
    // Lets a burst end early, since ShootingNeedToComplete is false from now on.
    context.Weapon->UninterruptedBurst = false;
}

int32_t ShootingStrategy::GetBurstRoundNumber(const Weapon& weapon) const {
    return weapon.WeaponInstance->BurstModeRoundsNumber;
}

void ShootingStrategy::ShootOneBullet(const ArmsContext& context) {
    ShootAt(context, core::EntityId::Null);
}

void TargetCaptureShootingStrategy::FirstAttack(ArmsContext& context) {
    const bool canLockOn = _targets && _targets->IsSupportTargetCapturing(context.PlayerId);
    // The targets are stored before the base method runs, because it fires the first shot at once
    // and needs them for the burst size. They stay fixed until the next first attack.
    context.Weapon->CapturedTargets = canLockOn
                                          ? _targets->GetTargetsWithStatus(context.PlayerId, ECaptureStatus::Captured)
                                          : std::vector<core::EntityId>();
    ShootingStrategy::FirstAttack(context);
}

int32_t TargetCaptureShootingStrategy::GetBurstRoundNumber(const Weapon& weapon) const {
    const auto targets = static_cast<int32_t>(weapon.CapturedTargets.size());
    // Shoot asks for this only when the weapon's burst is longer than one round, so the range is
    // valid. With a burst of 4, no target gives 1 round, 2 targets give 2, and 6 give 4.
    return std::clamp(targets, 1, weapon.WeaponInstance->BurstModeRoundsNumber);
}

void TargetCaptureShootingStrategy::ShootOneBullet(const ArmsContext& context) {
    const Weapon& weapon = *context.Weapon;
    if (weapon.CapturedTargets.empty()) {
        return ShootingStrategy::ShootOneBullet(context);
    }
    for (const core::EntityId target : weapon.CapturedTargets) {
        // Checked for each target, because the shots before may have emptied the magazine.
        if (weapon.WeaponInstance->MagazineAmount >= 1) {
            ShootAt(context, target);
        }
    }
}

void MeleeAttackStrategy::FirstAttack(ArmsContext& context) {
    context.Pause = 0;
    Attack(context);
}

bool MeleeAttackStrategy::NextAttack(ArmsContext& context) {
    Attack(context);
    return true;
}

void MeleeAttackStrategy::Attack(ArmsContext& context) {
    constexpr float RecoverySeconds = 0.21f;
    constexpr float QuickAttackSeconds = 0.22f;
    const WeaponInstance& weapon = *context.Weapon->WeaponInstance;
    // The multiplier scales the weapon's own pause but not the recovery: 0.5 times 0.4 s plus 0.21
    // s makes 0.41 s. A blow with any other type of weapon takes a fixed time.
    AddPause(context, weapon.Type == EWeaponType::Melee
                          ? context.Character->CurrentModel.MeleePauseAfterFireMultiplier * weapon.PauseAfterFire() +
                                RecoverySeconds
                          : QuickAttackSeconds);
    _attacks.AttackMelee(context.PlayerId);
}

void MeleeAttackStrategy::Stop(ArmsContext& context) {
    // Once the pause is over the blow has ended, and there is nothing to stop.
    if (context.Pause > 0) {
        _attacks.AttackMeleeStop(context.PlayerId);
    }
}

IAttackStrategy& QuickAttackStrategyDecorator::Choose(const ArmsContext& context) const {
    return context.IsQuickAttacking ? _quick : _standard;
}

bool QuickAttackStrategyDecorator::ShootingNeedToComplete(const ArmsContext& context) const {
    return Choose(context).ShootingNeedToComplete(context);
}

void QuickAttackStrategyDecorator::Stop(ArmsContext& context) {
    // Both are stopped without asking Choose, because IsQuickAttacking may have changed since the
    // attack began.
    _standard.Stop(context);
    _quick.Stop(context);
}

IAttackStrategy& ShootingStrategyDatabase::Get(const inventory::ItemInstanceId& weaponId, core::EntityId playerId) {
    // Comes first, so the weapon isn't even looked up for a player who isn't simulated here.
    if (!_network.IsSimulationEnabled(playerId)) {
        return _replicated;
    }
    using enum EWeaponType;
    const EWeaponType type = _weapons.Get(weaponId)->Type;
    switch (type) {
    case Rifle:
    case Pistol:
    case Shotgun:
    case SniperRifle:
    case SubmachineGun:
    case MachineGun:
        return _gun;
    case RocketLauncher:
        return _launcher;
    case Melee:
        return _melee;
    default:
        // Unlike the reloading database, which logs an unknown type and carries on, this one
        // throws.
        throw core::ArgumentError(core::Format("Error. Add type {0} to selection statement.", type), "type");
    }
}

} // namespace weapons
