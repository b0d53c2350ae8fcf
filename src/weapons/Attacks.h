#pragma once

#include "core/ids/Ids.h"

namespace weapons {

/// Carries out players' attacks: fires bullets, and starts or cancels melee attacks.
class IAttackController {
public:
    virtual ~IAttackController() = default;
    /// Fires one shot. Rockets home in on the target, if there is one. All other bullets fly straight.
    virtual void Attack(core::EntityId playerId, core::EntityId targetId) = 0;
    /// Starts a melee attack. Guns strike with the butt.
    virtual void AttackMelee(core::EntityId playerId) = 0;
    /// Cancels a melee attack that hasn't landed yet.
    virtual void AttackMeleeStop(core::EntityId playerId) = 0;
};

/// Checks whether a player is armed, and whether a target is in range and hostile.
class IDamageableHelper {
public:
    virtual ~IDamageableHelper() = default;
    virtual bool PlayerHasWeapon(core::EntityId playerId) const = 0;
    /// Whether the weapon in hand has rounds, in the magazine or in reserve. Always true for melee weapons.
    virtual bool PlayerHasWeaponAndAmmo(core::EntityId playerId) const = 0;
    /// Whether the distance is within the range of the weapon in hand.
    virtual bool IsAtNormalDistance(core::EntityId playerId, float distance) const = 0;
    /// Whether the first player is alive and isn't a friend of the second.
    virtual bool IsNotDeadAndIsEnemy(core::EntityId playerId, core::EntityId player2Id) const = 0;
};

} // namespace weapons
