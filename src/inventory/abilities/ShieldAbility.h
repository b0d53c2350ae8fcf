#pragma once

#include "inventory/AbilityControllers.h"
#include "inventory/abilities/ActiveAbilitySystem.h"
#include "weapons/WeaponSignals.h"

namespace inventory {

/// Where a player's shield is, for whoever wants to know what it stops.
class ShieldAbilityHelper {
public:
    explicit ShieldAbilityHelper(const core::EntitiesContext& entities) : _entities(entities) {}

    /// The shield that the player holds up, or null.
    const ShieldAbility* FindActiveShield(core::EntityId playerId) const;
    /// Degrees between where the player faces and the point, as seen from above: 0 to 180. What is straight above or
    /// below counts as in front.
    float GetAngleToPointXZ(core::EntityId playerId, const core::Vector3& point) const;
    /// Degrees between where the player faces and where another one stands, measured like those to a point.
    float GetAngleToPlayerXZ(core::EntityId playerId, core::EntityId otherId) const;
    /// Whether a shield as wide as the angle would stop a hit from there.
    bool IsShieldResist(core::EntityId playerId, const core::Vector3& hitOrigin, float angle) const {
        return GetAngleToPointXZ(playerId, hitOrigin) < angle / 2;
    }

private:
    const core::EntitiesContext& _entities;
};

/// Lets little through from the front, and makes its bearer slow.
class ShieldAbilitySystem final : public core::Extends<AActiveAbilitySystem<ShieldAbility>> {
public:
    ShieldAbilitySystem(core::EntitiesContext& entities, players::ICharacterController& characterController,
                        IKineticAbilitiesController& kineticAbilities, const ShieldAbilityHelper& helper)
        : Extends(entities, characterController), _kineticAbilities(kineticAbilities), _helper(helper) {}

    inventory::AbilityId Id() const override { return inventory::AbilityId("Shield"); }
    void InitAbility(core::EntityId playerId, const AbilityItem& row) override;
    void OnActivate(core::EntityId playerId) override;
    void OnDeactivate(core::EntityId playerId) override;
    float ModifyTakenDamage(const AbilityHit& hit) const override;

private:
    IKineticAbilitiesController& _kineticAbilities;
    const ShieldAbilityHelper& _helper;
};

/// Nobody aims past a shield: it is lowered.
class ShieldAimingHandler final : public core::Implements<weapons::IWeaponAimingListener> {
public:
    ShieldAimingHandler(const ShieldAbilityHelper& helper, IActiveAbilitiesController& abilities)
        : _helper(helper), _abilities(abilities) {}

    void OnWeaponAiming(const weapons::WeaponAimingSignal& signal) override;

private:
    const ShieldAbilityHelper& _helper;
    IActiveAbilitiesController& _abilities;
};

} // namespace inventory
