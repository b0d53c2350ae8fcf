#include "weapons/attacks/AttackController.h"

#include "core/math/QuaternionUtility.h"
#include "players/bodies/Body.h"

#include <random>

namespace weapons {

using inventory::EWeaponType;
using inventory::WeaponInstance;
using players::IAnimatorController;

/// Returns the seed of an attack's random numbers. The bits are mixed, because similar seeds produce similar numbers.
static int32_t SeedOf(int32_t match, int32_t attack) {
    return static_cast<int32_t>(std::mt19937(static_cast<uint32_t>(match) + static_cast<uint32_t>(attack))());
}

void AttackController::Attack(core::EntityId playerId, core::EntityId targetId) {
    Weapon& weapon = *_entities.Get<Weapon>(playerId);
    // Shared, because a listener may take the weapon away.
    const std::shared_ptr<WeaponInstance> gun = weapon.WeaponInstance;
    if (weapon.AttackCount) {
        weapon.ShotRandom.emplace(SeedOf(_random.Seed(), (*weapon.AttackCount)++));
    }
    _accuracy.AddRecoil(weapon, players::GetCharacter(_entities, playerId).CurrentModel.Recoil);
    for (int32_t i = 0; i < gun->BulletsInSpread; ++i) {
        const core::Ray ray = Aim(playerId, weapon);
        const auto [id, bullet] = _bullets.Create(gun);
        _shots.LaunchBullet(id, bullet, playerId, ray, targetId);
    }
    Animate(_animator, *_entities.Get<ArmsContext>(playerId), &IAnimatorController::Shoot);
    FireAttack(playerId, *gun, false);
    SendUpdate(playerId, weapon);
}

core::Ray AttackController::Aim(core::EntityId playerId, const Weapon& weapon) {
    core::Ray ray = _entities.Get<players::Body>(playerId)->Aim;
    if (_settings.AccuracyEnabled) {
        core::Vector3 axis = core::GetRandomInSphere(ShotRandom(_entities, playerId, _random));
        axis.safeNormalize();
        ray.Direction = core::QuaternionUtility::Rotate(
            core::QuaternionUtility::RotationAxisDeg(axis, weapon.Accuracy.Accuracy), ray.Direction);
    }
    const auto* zones = _entities.TryGet<AimingZones>(playerId); // null for bots
    if (!_settings.BulletMagnetism || !_magnetism || !zones) {
        return ray;
    }
    if (_lagCompensation) {
        _lagCompensation->RewindFor(playerId);
    }
    if (_magnetism->CanMagnetismBeApplied(ray, weapon, *zones)) {
        ray = _magnetism->ApplyMagnetism(ray, weapon, *zones);
    }
    if (_lagCompensation) {
        _lagCompensation->RestoreCurrent();
    }
    return ray;
}

void AttackController::AttackMelee(core::EntityId playerId) {
    Weapon& weapon = *_entities.Get<Weapon>(playerId);
    if (!weapon.WeaponInstance) {
        return;
    }
    if (weapon.AttackCount && !_entities.Get<ArmsContext>(playerId)->IsQuickAttacking) {
        ++*weapon.AttackCount;
    }
    Swing(playerId, *weapon.WeaponInstance);
    if (const std::shared_ptr<WeaponInstance> meleeWeapon = GetMeleeWeapon(playerId, weapon)) {
        _meleeBullets.LaunchBullet(_bullets.Create(meleeWeapon).second, playerId,
                                   GetMeleeAim(*_entities.Get<players::Body>(playerId)));
        FireAttack(playerId, *meleeWeapon, true);
        SendUpdate(playerId, weapon);
    }
}

void AttackController::Swing(core::EntityId playerId, WeaponInstance& weapon) {
    const ArmsContext& arms = *_entities.Get<ArmsContext>(playerId);
    if (weapon.Type != EWeaponType::Melee) {
        Animate(_animator, arms, &IAnimatorController::StartQuickAttack);
    } else if (_animator) {
        const int32_t kind = core::GlobalRandom().Next(2); // which swing to show; may differ between devices
        weapon.AnimationAttackType = static_cast<inventory::ESwingKind>(kind);
        Animate(_animator, arms, &IAnimatorController::StartMeleeAttack, kind);
    }
}

std::shared_ptr<WeaponInstance> AttackController::GetMeleeWeapon(core::EntityId playerId, const Weapon& weapon) const {
    const std::shared_ptr<WeaponInstance>& held = weapon.WeaponInstance;
    if (held->Type == EWeaponType::Melee) {
        return held;
    }
    std::shared_ptr<WeaponInstance> butt = _buttGuns.GetButtGun(playerId);
    if (butt) {
        butt->Damage = held->QuickAttackDamage;
        butt->MeleeApplyDelay = held->MeleeApplyDelay;
    }
    return butt;
}

void AttackController::FireAttack(core::EntityId playerId, const WeaponInstance& weapon, bool isMelee) {
    _bus.Fire(WeaponAttackSignal{playerId, weapon.TargetInstanceId, weapon.Type, isMelee});
}

void AttackController::SendUpdate(core::EntityId playerId, Weapon& weapon) {
    if (_remote) {
        _remote->OnUpdateWeaponComponent(playerId, weapon);
    }
}

void MagazineController::OnWeaponAttack(const WeaponAttackSignal& signal) {
    const auto* weapon = _entities.TryGet<Weapon>(signal.PlayerId);
    if (weapon && !signal.IsMeleeAttack && !_settings.UnlimitedMagazineAmmo) {
        PopAmmo(weapon->WeaponInstance.get());
    }
}

const WeaponInstance* DamageableHelper::InHand(core::EntityId playerId) const {
    const Weapon* weapon = _weapons.TryGet(playerId);
    return weapon ? weapon->WeaponInstance.get() : nullptr;
}

bool DamageableHelper::PlayerHasWeaponAndAmmo(core::EntityId playerId) const {
    const WeaponInstance* weapon = InHand(playerId);
    return HasAmmoInMagazine(weapon) || (weapon && weapon->MagazineStorage > 0);
}

bool DamageableHelper::IsAtNormalDistance(core::EntityId playerId, float distance) const {
    const WeaponInstance* weapon = InHand(playerId);
    return weapon && distance < weapon->Distance;
}

bool DamageableHelper::IsNotDeadAndIsEnemy(core::EntityId playerId, core::EntityId player2Id) const {
    const players::Character* player = _characters.TryGet(playerId);
    const players::Character* other = _characters.TryGet(player2Id);
    return player && other && IsAlive(*player) && !IsFriend(*player, *other);
}

} // namespace weapons
