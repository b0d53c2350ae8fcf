#pragma once

#include "inventory/AbilityControllers.h"
#include "inventory/abilities/ActiveAbilitySystem.h"
#include "weapons/WeaponSignals.h"

namespace inventory {

/// Finds players' shields, and checks which directions they cover.
class ShieldAbilityHelper {
public:
    explicit ShieldAbilityHelper(const core::EntitiesContext& entities) : _entities(entities) {}

    /// Returns the shield that the player is holding up, or null.
    const ShieldAbility* FindActiveShield(core::EntityId playerId) const;
    /// Returns the horizontal angle between the player's direction and the point, from 0 to 180 degrees. Points
    /// straight above or below count as in front.
    float GetAngleToPointXZ(core::EntityId playerId, const core::Vector3& point) const;
    /// Returns the angle to another player, measured like the angle to a point.
    float GetAngleToPlayerXZ(core::EntityId playerId, core::EntityId otherId) const;
    /// Whether a hit from this origin would be weakened by a shield that covers `angle` degrees.
    bool IsShieldResist(core::EntityId playerId, const core::Vector3& hitOrigin, float angle) const {
        return GetAngleToPointXZ(playerId, hitOrigin) < angle / 2;
    }

private:
    const core::EntitiesContext& _entities;
};

/// Reduces damage from the front, and slows the player down.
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

/// Lowers the shield of players who start to aim down the sights.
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
