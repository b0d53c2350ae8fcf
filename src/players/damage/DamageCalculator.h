#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/time/TimestampProvider.h"
#include "inventory/AbilityControllers.h"
#include "players/damage/DamageDebugInfo.h"
#include "players/damage/DamageServices.h"
#include "weapons/WeaponUpgrades.h"

namespace players {

/// Detects melee hits from behind. The attacker must face roughly the same way as the target, but turned to one side by
/// more than 15 and less than 75 degrees.
class BackstabChecker {
public:
    explicit BackstabChecker(const core::EntitiesContext& entities) : _entities(entities) {}

    bool IsBackstab(const weapons::BulletHitData& hit) const;

private:
    const core::EntitiesContext& _entities;
};

/// Calculates the extra damage from weapon upgrades.
class BonusDamageCalculator {
public:
    explicit BonusDamageCalculator(const weapons::IWeaponUpgradesDatabase& database) : _database(database) {}

    float GetDamage(int32_t upgradeLevel, float damage, const inventory::ItemId& weaponId) const;
    /// Returns the extra damage that an explosive deals because the weapon that fired it is upgraded; 0 if `weapon` is
    /// null.
    float GetExplosiveDamage(const inventory::WeaponInstance* weapon, float damage) const;

private:
    const weapons::IWeaponUpgradesDatabase& _database;
};

/// Calculates a hit's damage in whole points from the weapon, the distance and both characters' stats.
class BaseDamageCalculator {
public:
    BaseDamageCalculator(const BackstabChecker& backstabChecker, const BonusDamageCalculator& bonusDamageCalculator,
                         IDamageDebugNotifier* damageDebugNotifier)
        : _backstabChecker(backstabChecker),
          _bonusDamageCalculator(bonusDamageCalculator),
          _damageDebugNotifier(damageDebugNotifier) {}

    /// Upper limit of the resistance multiplier, so that resistance removes at most 90% of the damage.
    float MaxResist = 1.9f;

    float Calculate(const Character& dealer, const Character& target, const inventory::WeaponInstance& weapon,
                    const weapons::BulletHitData& hitData) const;
    float Calculate(const Character* dealer, const Character& target, const inventory::ExplosiveInstance& explosive,
                    const weapons::ExplosionContactData& hitData) const;

private:
    float GetResistance(const CharacterModel& target, inventory::EDamageType type, float distance) const;
    /// Applies the target's resistance, and reports the calculation to the debug notifier if there is one.
    template <class THit>
    float Finish(DamageDebugInfo& sum, const Character& target, inventory::EDamageType type, const THit& hitData,
                 const inventory::ItemInstanceId& item) const;

    const BackstabChecker& _backstabChecker;
    const BonusDamageCalculator& _bonusDamageCalculator;
    IDamageDebugNotifier* _damageDebugNotifier;
};

class DamageEvaluator final : public core::Implements<IDamageEvaluator> {
public:
    DamageEvaluator(const core::ITimeProvider& timeProvider, const BaseDamageCalculator& damageCalculator,
                    inventory::IActiveAbilitiesController& abilitiesController)
        : _timeProvider(timeProvider), _damageCalculator(damageCalculator), _abilitiesController(abilitiesController) {}

    DamageEntry Evaluate(const Character& dealer, const Character& target, const inventory::WeaponInstance& weapon,
                         const weapons::BulletHitData& hitData) override;
    DamageEntry Evaluate(const Character* dealer, const Character& target,
                         const inventory::ExplosiveInstance& explosive,
                         const weapons::ExplosionContactData& hitData) override;

private:
    /// Applies both players' abilities to the amount, and rounds it down to whole points. Positive amounts below 1
    /// become 1.
    float ApplyAbilities(float amount, core::EntityId dealerId, core::EntityId targetId, const core::Vector3& origin,
                         inventory::EDamageType type) const;

    const core::ITimeProvider& _timeProvider;
    const BaseDamageCalculator& _damageCalculator;
    inventory::IActiveAbilitiesController& _abilitiesController;
};

} // namespace players
