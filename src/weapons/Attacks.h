#pragma once

#include "core/ids/Ids.h"

namespace weapons {

/// Makes bullets and blows of what the arms do.
class IAttackController {
public:
    virtual ~IAttackController() = default;
    /// One shot. Its bullets home in on the target, or fly straight when that is null.
    virtual void Attack(core::EntityId playerId, core::EntityId targetId) = 0;
    /// One blow, with a gun by its butt.
    virtual void AttackMelee(core::EntityId playerId) = 0;
    /// Breaks off a blow that has not yet struck.
    virtual void AttackMeleeStop(core::EntityId playerId) = 0;
};

/// Whom a player can harm with what it holds.
class IDamageableHelper {
public:
    virtual ~IDamageableHelper() = default;
    virtual bool PlayerHasWeapon(core::EntityId playerId) const = 0;
    /// Whether there are rounds, in the magazine or to spare; a blade needs none.
    virtual bool PlayerHasWeaponAndAmmo(core::EntityId playerId) const = 0;
    /// Whether the distance is within reach of the weapon in hand.
    virtual bool IsAtNormalDistance(core::EntityId playerId, float distance) const = 0;
    /// Whether the first of two players lives and is no friend of the other.
    virtual bool IsNotDeadAndIsEnemy(core::EntityId playerId, core::EntityId player2Id) const = 0;
};

} // namespace weapons
