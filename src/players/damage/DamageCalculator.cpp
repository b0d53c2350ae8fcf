/*
 * Turns a bullet hit or an explosion contact into a DamageEntry, without applying it to the
 * target. DamageEvaluator asks BaseDamageCalculator for the damage, lets the players' abilities
 * change it and rounds the result. Both Calculate overloads fill a DamageDebugInfo step by step,
 * from weapon damage through the dealer's multipliers to the upgrade bonus, and pass it to Finish,
 * which applies the target's resistance. That record therefore holds the working values as well as
 * the debug output. A hit out of range returns 0 before Finish, so it never reaches the debug
 * notifier.
 */
#include "players/damage/DamageCalculator.h"

#include "physics/PhysTransform.h"

#include <cmath>

namespace players {

using inventory::EDamageType;

namespace {

/// Returns the factor by which the dealer's sharpshooter bonus multiplies the damage. It grows with the distance;
/// anything below a metre counts as one metre.
float SharpshooterFactor(const Character& dealer, float distance) {
    const float percent = dealer.CurrentModel.SharpshooterDamageMultiplierPercent;
    // The percentage applies per metre: 2 percent at 30 metres gives 30 * 2 * 0.01 + 1 = 1.6. A
    // percentage of practically zero gives the neutral factor 1.
    return std::abs(percent) < 0.01f ? 1 : std::max(distance, 1.0f) * percent * 0.01f + 1;
}

/// Returns the damage left after resistance. Rounds the reduction down and the remaining damage up.
float Resist(float damage, float resistance) {
    // A resistance of 1 changes nothing, and a value below 1 adds damage. With 50 damage and a
    // resistance of 1.25 the reduction of 12.5 becomes 12, which leaves 38.
    return std::ceil(damage - std::floor((resistance - 1) * damage));
}

EHitDamageType HitTypeOf(physics::EBodyLimb limb) {
    switch (limb) {
    case physics::EBodyLimb::Head:
        return EHitDamageType::Head;
    case physics::EBodyLimb::Body:
        return EHitDamageType::Body;
    }
    // Calculate calls this for melee hits too, so a new limb needs a case here before any weapon
    // can hit it.
    throw core::ArgumentOutOfRangeError(core::Format("There is no limb {0}.", limb), "limb");
}

} // namespace

bool BackstabChecker::IsBackstab(const weapons::BulletHitData& hit) const {
    const auto dealer = _entities.Get<physics::PhysTransform>(hit.DealerId);
    const auto target = _entities.Get<physics::PhysTransform>(hit.TargetId);
    if (!dealer || !target) {
        return false;
    }
    float angle = std::abs(dealer->RotationEuler().y() - target->RotationEuler().y());
    // Folds the difference into the shorter way round: yaws of 350 and 20 differ by 330, which
    // becomes 30 and counts as a backstab.
    angle = angle > 180 ? 360 - angle : angle;
    return angle > 15 && angle < 75;
}

float BonusDamageCalculator::GetDamage(int32_t upgradeLevel, float damage, const inventory::ItemId& weaponId) const {
    if (upgradeLevel == 0) {
        return 0;
    }
    const weapons::WeaponUpgradesModel* upgrades = _database.Get(weaponId);
    // The rate is a fraction of the damage: 0.1 on 40 damage adds 4. A weapon without an entry in
    // the database gets no bonus.
    return upgrades ? upgrades->GetRateOnLevel(upgradeLevel) * damage : 0;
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
    const bool isMelee = weapon.Type == inventory::EWeaponType::Melee || weapon.DamageType == EDamageType::Contact;
    // Melee hits are critical only as backstabs, so a melee hit on the head is still reported as
    // Head but earns no critical damage by itself.
    const bool isCritical = isMelee ? _backstabChecker.IsBackstab(hitData) : hitType == EHitDamageType::Head;

    const CharacterModel& model = dealer.CurrentModel;
    // A critical hit switches both the dealer's multiplier table and the weapon's damage figure.
    // The upgrade bonus follows, because it is computed from the chosen WeaponDamage.
    const auto& multipliers = isCritical ? model.CriticalDamageMultiplier : model.DamageMultiplier;
    DamageDebugInfo sum{.Distance = distance, .IsCritical = isCritical, .HitType = hitType};
    sum.WeaponDamage = isCritical ? weapon.CriticalDamage : weapon.Damage;
    sum.DamageMultiplier = multipliers->Get(weapon.DamageType);
    sum.SharpshooterMultiplier = SharpshooterFactor(dealer, distance);
    sum.BonusDamage = _bonusDamageCalculator.GetDamage(weapon.UpgradeLevel, sum.WeaponDamage, weapon.ItemId);
    // The bonus is added after the multiplications, so the dealer's stats don't scale it: 40 * 1.5
    // * 2 + 4 = 124. Resistance later reduces the whole sum.
    sum.BaseDamage = sum.WeaponDamage * sum.DamageMultiplier * sum.SharpshooterMultiplier + sum.BonusDamage;
    return Finish(sum, target, weapon.DamageType, hitData, weapon.TargetInstanceId);
}

float BaseDamageCalculator::Calculate(const Character* dealer, const Character& target,
                                      const inventory::ExplosiveInstance& explosive,
                                      const weapons::ExplosionContactData& hitData) const {
    constexpr float MinFallOff = 0.01f;
    const float distance = hitData.Distance();
    // Damage falls linearly to 0 at the edge: 2 metres from the centre of a 5 metre radius leaves
    // 0.6. The radius check avoids a division by zero, and contacts beyond the radius give a
    // negative value that the next check rejects.
    const float fallOff = hitData.Radius > 0 ? 1 - distance / hitData.Radius : 0;
    if (fallOff < MinFallOff) {
        return 0;
    }
    DamageDebugInfo sum{.Distance = distance, .DistanceMultiplier = fallOff, .IsExplosion = true};
    sum.WeaponDamage = explosive.Damage;
    // Without a dealer both multipliers keep their default of 1.
    if (dealer) {
        sum.DamageMultiplier = dealer->CurrentModel.DamageMultiplier->Get(EDamageType::Explosive);
        sum.SharpshooterMultiplier = SharpshooterFactor(*dealer, distance);
    }
    sum.BonusDamage = _bonusDamageCalculator.GetExplosiveDamage(explosive.WeaponInstance.get(), explosive.Damage);
    // The fall-off scales the bonus too, but the dealer's multipliers don't. With a fall-off of
    // 0.5, a multiplier of 1.5, 100 damage, a bonus of 10 and no sharpshooter bonus, the result is
    // 75 + 5 = 80.
    sum.BaseDamage =
        sum.SharpshooterMultiplier * (fallOff * (sum.DamageMultiplier * sum.WeaponDamage)) + fallOff * sum.BonusDamage;
    return Finish(sum, target, EDamageType::Explosive, hitData, explosive.TargetInstanceId);
}

// The template can be defined in this source file because its only callers, the two Calculate
// methods, are here as well.
template <class THit>
float BaseDamageCalculator::Finish(DamageDebugInfo& sum, const Character& target, EDamageType type, const THit& hitData,
                                   const inventory::ItemInstanceId& item) const {
    sum.ResistanceMultiplier = GetResistance(target.CurrentModel, type, sum.Distance);
    sum.FinalDamage = Resist(sum.BaseDamage, sum.ResistanceMultiplier);
    if (_damageDebugNotifier && IsAlive(target)) {
        sum.Dealer = hitData.DealerId;
        sum.Target = hitData.TargetId;
        sum.TargetHealth = target.Health;
        sum.Weapon = item.TargetItemId.ToText();
        _damageDebugNotifier->Notify(sum);
    }
    return sum.FinalDamage;
}

float BaseDamageCalculator::GetResistance(const CharacterModel& target, EDamageType type, float distance) const {
    const float incoming = distance <= target.IncomingDamageRange ? target.IncomingDamageMultiplier->Get(type) : 1;
    // An incoming multiplier above 1 lowers the resistance: 1.25 - (1.5 - 1) = 0.75, which turns
    // 40 damage into 50. Only the upper end is limited.
    return std::min(target.ResistanceMultiplier->Get(type) - (incoming - 1), MaxResist);
}

DamageEntry DamageEvaluator::Evaluate(const Character& dealer, const Character& target,
                                      const inventory::WeaponInstance& weapon, const weapons::BulletHitData& hitData) {
    const float damage = _damageCalculator.Calculate(dealer, target, weapon, hitData);
    // A quick attack counts as Contact for the abilities and in the entry, whatever the weapon's
    // own type is.
    const EDamageType type = weapon.InQuickAttack() ? EDamageType::Contact : weapon.DamageType;
    return {.Dealer = hitData.DealerId,
            .DamageItemId = weapon.TargetInstanceId,
            .DamageType = type,
            .Limb = hitData.Limb,
            .Timestamp = _timeProvider.Realtime(),
            .Amount = ApplyAbilities(damage, hitData.DealerId, hitData.TargetId, hitData.Origin, type),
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
            .Amount = ApplyAbilities(damage, hitData.DealerId, hitData.TargetId, hitData.Origin, explosive.DamageType)};
}

float DamageEvaluator::ApplyAbilities(float amount, core::EntityId dealerId, core::EntityId targetId,
                                      const core::Vector3& origin, EDamageType type) const {
    amount = _abilitiesController.ModifyDamage(dealerId, targetId, amount, origin, type);
    // Abilities can produce fractions, so rounding comes last: 12.7 becomes 12 and 0.4 becomes 1,
    // while 0 stays 0.
    return amount > 0 && amount < 1 ? 1 : std::floor(amount);
}

} // namespace players
