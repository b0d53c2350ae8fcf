#include "players/damage/DamageCalculator.h"

#include "physics/PhysTransform.h"

#include <cmath>

namespace players {

using inventory::EDamageType;

namespace {

/// More damage for every metre; the first one always counts.
float SharpshooterFactor(const Character& dealer, float distance) {
    const float percent = dealer.CurrentModel.SharpshooterDamageMultiplierPercent;
    return std::abs(percent) < 0.01f ? 1 : std::max(distance, 1.0f) * percent * 0.01f + 1;
}

/// What resistance takes off is rounded down, what remains is rounded up.
float Resist(float damage, float resistance) {
    return std::ceil(damage - std::floor((resistance - 1) * damage));
}

EHitDamageType HitTypeOf(physics::EBodyLimb limb) {
    switch (limb) {
    case physics::EBodyLimb::Head:
        return EHitDamageType::Head;
    case physics::EBodyLimb::Body:
        return EHitDamageType::Body;
    }
    throw core::ArgumentOutOfRangeError(core::Format("There is no limb {0}.", limb), "limb");
}

} // namespace

bool BackstabChecker::IsBackstab(const weapons::BulletHitData& hit) const {
    const auto* dealer = _entities.Get<physics::PhysTransform>(hit.DealerId);
    const auto* target = _entities.Get<physics::PhysTransform>(hit.TargetId);
    if (!dealer || !target) {
        return false;
    }
    float angle = std::abs(dealer->RotationEuler().y() - target->RotationEuler().y());
    angle = angle > 180 ? 360 - angle : angle;
    return angle > 15 && angle < 75;
}

float BonusDamageCalculator::GetDamage(int32_t upgradeLevel, float damage, const inventory::ItemId& weaponId) const {
    if (upgradeLevel == 0) {
        return 0;
    }
    const std::vector<float>* rates = _database ? _database->Get(weaponId.ToText()) : nullptr;
    if (!rates) {
        core::Logger::LogError("No upgrades for the weapon {0}; its level {1} adds no damage.", weaponId, upgradeLevel);
        return 0;
    }
    const bool hasLevel = upgradeLevel > 0 && static_cast<size_t>(upgradeLevel) < rates->size();
    return hasLevel ? (*rates)[static_cast<size_t>(upgradeLevel)] * damage : 0;
}

float BonusDamageCalculator::GetExplosiveDamage(const inventory::WeaponInstance* weapon, float damage) const {
    return weapon ? GetDamage(weapon->UpgradeLevel, damage, weapon->ItemId) : 0;
}

float BaseDamageCalculator::Calculate(const Character& dealer, const Character& target,
                                      const inventory::WeaponInstance& weapon,
                                      const weapons::BulletHitData& hitData) const {
    const float distance = hitData.Distance();
    if (distance > weapon.Distance) {
        return 0;
    }
    const EHitDamageType hitType = HitTypeOf(hitData.Limb);
    const bool isBlow = weapon.Type == inventory::EWeaponType::Melee || weapon.DamageType == EDamageType::Contact;
    const bool isCritical = isBlow ? _backstabChecker.IsBackstab(hitData) : hitType == EHitDamageType::Head;

    const CharacterModel& model = dealer.CurrentModel;
    const float weaponDamage = isCritical ? weapon.CriticalDamage : weapon.Damage;
    const float multiplier =
        (isCritical ? model.CriticalDamageMultiplier : model.DamageMultiplier)->Get(weapon.DamageType);
    const float sharpshooter = SharpshooterFactor(dealer, distance);
    const float bonus = _bonusDamageCalculator.GetDamage(weapon.UpgradeLevel, weaponDamage, weapon.ItemId);
    const float resistance = GetResistance(target.CurrentModel, weapon.DamageType, distance);
    const float base = weaponDamage * multiplier * sharpshooter + bonus;
    const float damage = Resist(base, resistance);
    if (_damageDebugNotifier) {
        Notify(target, {.Dealer = hitData.DealerId,
                        .Target = hitData.TargetId,
                        .Weapon = weapon.TargetInstanceId.TargetItemId.ToText(),
                        .Distance = distance,
                        .IsCritical = isCritical,
                        .HitType = hitType,
                        .DamageMultiplier = multiplier,
                        .SharpshooterMultiplier = sharpshooter,
                        .ResistanceMultiplier = resistance,
                        .BaseDamage = base,
                        .WeaponDamage = weaponDamage,
                        .BonusDamage = bonus,
                        .FinalDamage = damage});
    }
    return damage;
}

float BaseDamageCalculator::Calculate(const Character* dealer, const Character& target,
                                      const inventory::ExplosiveInstance& explosive,
                                      const weapons::ExplosionContactData& hitData) const {
    constexpr float smallestFallOff = 0.01f;
    const float distance = hitData.Distance();
    const float fallOff = hitData.Radius > 0 ? 1 - distance / hitData.Radius : 0;
    if (fallOff < smallestFallOff) {
        return 0;
    }
    const float multiplier = dealer ? dealer->CurrentModel.DamageMultiplier->Get(EDamageType::Explosive) : 1;
    const float sharpshooter = dealer ? SharpshooterFactor(*dealer, distance) : 1;
    const float bonus = _bonusDamageCalculator.GetExplosiveDamage(explosive.WeaponInstance.get(), explosive.Damage);
    const float resistance = GetResistance(target.CurrentModel, EDamageType::Explosive, distance);
    const float base = sharpshooter * (fallOff * (multiplier * explosive.Damage)) + fallOff * bonus;
    const float damage = Resist(base, resistance);
    if (_damageDebugNotifier) {
        Notify(target, {.Dealer = hitData.DealerId,
                        .Target = hitData.TargetId,
                        .Weapon = explosive.TargetInstanceId.TargetItemId.ToText(),
                        .Distance = distance,
                        .DistanceMultiplier = fallOff,
                        .IsExplosion = true,
                        .DamageMultiplier = multiplier,
                        .SharpshooterMultiplier = sharpshooter,
                        .ResistanceMultiplier = resistance,
                        .BaseDamage = base,
                        .WeaponDamage = explosive.Damage,
                        .BonusDamage = bonus,
                        .FinalDamage = damage});
    }
    return damage;
}

float BaseDamageCalculator::GetResistance(const CharacterModel& target, EDamageType type, float distance) const {
    const float incoming = distance <= target.IncomingDamageRange ? target.IncomingDamageMultiplier->Get(type) : 1;
    return std::min(target.ResistanceMultiplier->Get(type) - (incoming - 1), MaxResist);
}

void BaseDamageCalculator::Notify(const Character& target, DamageDebugInfo info) const {
    if (IsAlive(target)) {
        info.TargetHealth = target.Health;
        _damageDebugNotifier->Notify(std::move(info));
    }
}

DamageEntry DamageEvaluator::Evaluate(const Character& dealer, const Character& target,
                                      const inventory::WeaponInstance& weapon, const weapons::BulletHitData& hitData) {
    const float damage = _damageCalculator.Calculate(dealer, target, weapon, hitData);
    const EDamageType type = weapon.InQuickAttack() ? EDamageType::Contact : weapon.DamageType;
    return {.Dealer = hitData.DealerId,
            .DamageItemId = weapon.TargetInstanceId,
            .DamageType = type,
            .Limb = hitData.Limb,
            .Timestamp = _timeProvider.Realtime(),
            .Amount = Shape(damage, hitData.DealerId, hitData.TargetId, hitData.Origin, type),
            .IsQuickAttack = weapon.InQuickAttack()};
}

DamageEntry DamageEvaluator::Evaluate(const Character* dealer, const Character& target,
                                      const inventory::ExplosiveInstance& explosive,
                                      const weapons::ExplosionContactData& hitData) {
    const float damage = _damageCalculator.Calculate(dealer, target, explosive, hitData);
    return {.Dealer = hitData.DealerId,
            .DamageItemId = explosive.TargetInstanceId,
            .DamageType = EDamageType::Explosive,
            .Limb = physics::EBodyLimb::Body,
            .Timestamp = _timeProvider.Realtime(),
            .Amount = Shape(damage, hitData.DealerId, hitData.TargetId, hitData.Origin, explosive.DamageType)};
}

float DamageEvaluator::Shape(float amount, core::EntityId dealerId, core::EntityId targetId,
                             const core::Vector3& origin, EDamageType type) const {
    if (_abilitiesController) {
        amount = _abilitiesController->ModifyDamage(dealerId, targetId, amount, origin, type);
    }
    return amount > 0 && amount < 1 ? 1 : std::floor(amount);
}

} // namespace players
