/*
 * Runs the reloading state of the arms, with one strategy for weapons that change a magazine and
 * one for shotguns. Enter starts a countdown in ArmsContext::Pause together with the animation.
 * Update then counts down, adds the ammunition, and returns the state to go to next: still
 * reloading, armed, or attacking if a shot interrupts. The database at the end picks the strategy
 * by weapon type.
 */
#include "weapons/strategies/ReloadingStrategies.h"

#include "physics/PhysTransform.h"
#include "players/bodies/Body.h"
#include "players/character/Character.h"

namespace weapons {

using players::IAnimatorController;

namespace {

float SpeedOf(const ArmsContext& context) {
    // Both factors speed up the reload, and the callers divide by the product, so it must be above
    // zero. Factors of 1.25 and 1.2 turn 3 s into 2 s.
    return context.Weapon->WeaponInstance->ReloadingTimeScale * context.Character->CurrentModel.ReloadSpeed;
}

void Begin(ArmsContext& context, IAnimatorController* animator) {
    const float speed = SpeedOf(context);
    Weapon& weapon = *context.Weapon;
    // The full duration is kept because Pause shrinks, and the rifle strategy needs the total to
    // work out its fractions.
    weapon.ReloadingSeconds = weapon.AnimationDuration.Reloading / speed;
    context.Pause = weapon.ReloadingSeconds;
    Animate(animator, context, &IAnimatorController::StartReload, speed);
}

/// Whether a shot may interrupt the reload. The pause after the last shot must be over, so that reloading doesn't
/// increase the rate of fire.
bool WantsAndCanShoot(const ArmsContext& context) {
    const Weapon& weapon = *context.Weapon;
    return context.Command == EArmsCommand::Attack && weapon.RestShootingPause <= 0 &&
           HasAmmoInMagazine(weapon.WeaponInstance.get());
}

} // namespace

void ReloadingStateRifleStrategy::Enter(ArmsContext& context) {
    Begin(context, _animator);
}

void ReloadingStateRifleStrategy::Exit(ArmsContext& context) {
    Animate(_animator, context, &IAnimatorController::StopReload, 1);
}

EArmsState ReloadingStateRifleStrategy::Update(ArmsContext& context, float deltaTime) {
    constexpr float LeftWhenMagazineInserted = 0.1f;
    const Weapon& weapon = *context.Weapon;
    context.Pause -= deltaTime;
    // The second condition matters when the duration is 0, where the first can't be true at a
    // pause of exactly 0.
    const bool isFull = context.Pause < LeftWhenMagazineInserted * weapon.ReloadingSeconds || context.Pause <= 0;
    if (isFull) {
        // The magazine is filled before the check for a shot below, so a weapon that was empty can
        // fire in this last part of the reload.
        _weapons.Reload(*weapon.WeaponInstance, weapon.WeaponInstance->MagazineMax);
    }
    if (context.Pause <= 0) {
        return EArmsState::Armed;
    }
    // In a reload of 2 s, a shot can interrupt while more than 1.7 s are left, and again below 0.2
    // s. In between, the weapon has no magazine.
    const bool isInterruptible = isFull || context.Pause > LeftWhenMagazineRemoved * weapon.ReloadingSeconds;
    return isInterruptible && WantsAndCanShoot(context) ? EArmsState::Attack : EArmsState::Reloading;
}

void ReloadingStateShotgunStrategy::Enter(ArmsContext& context) {
    Begin(context, _animator);
    context.Weapon->ReloadingState = EReloadingState::Begin;
}

// Each phase is timed from the end of the previous one, not from the next frame. The frame rate therefore doesn't
// affect the total time.
EArmsState ReloadingStateShotgunStrategy::Update(ArmsContext& context, float deltaTime) {
    // Comes before the timer, so a shell whose phase hasn't ended yet is not added when a shot
    // interrupts.
    if (WantsAndCanShoot(context)) {
        return EArmsState::Attack;
    }
    context.Pause -= deltaTime;
    // Each pass below ends one phase. The order is Begin, then Insert once per shell, then Stop,
    // after which the weapon is armed.
    if (context.Pause > 0) {
        return EArmsState::Reloading;
    }
    Weapon& weapon = *context.Weapon;
    if (weapon.ReloadingState == EReloadingState::Stop) {
        return EArmsState::Armed;
    }
    if (weapon.ReloadingState == EReloadingState::Insert) {
        Play("Weapons.Shotgun.Reload.Insert", context.PlayerId);
        // The shell counts only now, at the end of its phase. This must precede CanReload below,
        // which decides whether another one follows.
        _weapons.Reload(*weapon.WeaponInstance, weapon.WeaponInstance->MagazineAmount + 1);
    }
    const float speed = SpeedOf(context);
    if (_weapons.CanReload(*weapon.WeaponInstance)) {
        weapon.ReloadingState = EReloadingState::Insert;
        // Adding keeps the overshoot: a pause of -0.02 and a shell time of 0.5 s leave 0.48 s.
        context.Pause += weapon.AnimationDuration.ReloadingOneShell / speed;
    } else {
        Play("Weapons.Shotgun.Reload.Close", context.PlayerId);
        Animate(_animator, context, &IAnimatorController::StopReload, speed);
        weapon.ReloadingState = EReloadingState::Stop;
        context.Pause += weapon.AnimationDuration.ReloadingStop / speed;
    }
    return EArmsState::Reloading;
}

void ReloadingStateShotgunStrategy::Play(const char* sound, core::EntityId playerId) {
    // Without a sound controller the reload works the same, but silently.
    if (_sounds) {
        const core::Vector3& position = _entities.Get<physics::PhysTransform>(playerId)->Position();
        _sounds->Play(game::SoundId(sound), position + players::BodyConst::CenterOffset);
    }
}

IReloadingStateStrategy& ReloadingStateStrategyDatabase::Get(inventory::EWeaponType weaponType) {
    using enum inventory::EWeaponType;
    switch (weaponType) {
    case Rifle:
    case Pistol:
    case SniperRifle:
    case SubmachineGun:
    case MachineGun:
    case RocketLauncher:
        return _rifle;
    case Shotgun:
        return _shotgun;
    case Melee:
        return _empty;
    default:
        // An unknown type is only logged. Its reload ends at once and adds no ammunition.
        core::Logger::LogError("Error. Add type {0} to selection statement.", weaponType);
        return _empty;
    }
}

} // namespace weapons
