#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/time/TimestampProvider.h"
#include "inventory/AbilityControllers.h"
#include "players/damage/DamageDebugInfo.h"
#include "players/damage/DamageServices.h"
#include "weapons/WeaponUpgrades.h"

namespace players {

/// A stab from behind counts when both face roughly the same way, but not quite: turned by more than 15 and less than
/// 75 degrees.
class BackstabChecker {
public:
    explicit BackstabChecker(const core::EntitiesContext& entities) : _entities(entities) {}

    bool IsBackstab(const weapons::BulletHitData& hit) const;

private:
    const core::EntitiesContext& _entities;
};

/// What the upgrades of a weapon add to its damage.
class BonusDamageCalculator {
public:
    explicit BonusDamageCalculator(const weapons::IWeaponUpgradesDatabase& database) : _database(database) {}

    float GetDamage(int32_t upgradeLevel, float damage, const inventory::ItemId& weaponId) const;
    /// The damage with the upgrades of the weapon that carried the explosive, if one did.
    float GetExplosiveDamage(const inventory::WeaponInstance* weapon, float damage) const;

private:
    const weapons::IWeaponUpgradesDatabase& _database;
};

/// The damage of a hit in whole points, by weapon, distance, and the stats of both characters.
class BaseDamageCalculator {
public:
    BaseDamageCalculator(const BackstabChecker& backstabChecker, const BonusDamageCalculator& bonusDamageCalculator,
                         IDamageDebugNotifier* damageDebugNotifier)
        : _backstabChecker(backstabChecker),
          _bonusDamageCalculator(bonusDamageCalculator),
          _damageDebugNotifier(damageDebugNotifier) {}

    /// Resistance takes at most nine tenths off.
    float MaxResist = 1.9f;

    float Calculate(const Character& dealer, const Character& target, const inventory::WeaponInstance& weapon,
                    const weapons::BulletHitData& hitData) const;
    float Calculate(const Character* dealer, const Character& target, const inventory::ExplosiveInstance& explosive,
                    const weapons::ExplosionContactData& hitData) const;

private:
    float GetResistance(const CharacterModel& target, inventory::EDamageType type, float distance) const;
    /// Lets the target resist, and shows the sum to whoever wants to see it.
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
    /// Lets the abilities of both sides change the amount, and makes whole points of it.
    float Shape(float amount, core::EntityId dealerId, core::EntityId targetId, const core::Vector3& origin,
                inventory::EDamageType type) const;

    const core::ITimeProvider& _timeProvider;
    const BaseDamageCalculator& _damageCalculator;
    inventory::IActiveAbilitiesController& _abilitiesController;
};

} // namespace players
