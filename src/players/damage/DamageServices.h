#pragma once

#include "players/character/Character.h"
#include "players/damage/DamageFilter.h"
#include "weapons/Contacts.h"

namespace players {

class IDamageController {
public:
    virtual ~IDamageController() = default;
    virtual bool CanAddDamage(core::EntityId dealerId, core::EntityId targetId, EDamageFilter damageFilter) const = 0;
    /// Queues damage, which is applied in the next update.
    virtual void AddDamage(core::EntityId targetId, const DamageEntry& damage) = 0;
};

class IDamageSystem {
public:
    virtual ~IDamageSystem() = default;
    /// Records damage reported by the game server, with the current time. Armour is reduced at once; the new health
    /// arrives with the server's next state.
    virtual void Damage_Network(core::EntityId targetId, core::EntityId dealerId, inventory::EDamageType damageType,
                                physics::EBodyLimb limb, float amount, bool isQuickAttack,
                                const inventory::ItemInstanceId& item) = 0;
};

/// Calculates the damage of a hit. Explosions may have no dealer.
class IDamageEvaluator {
public:
    virtual ~IDamageEvaluator() = default;
    virtual DamageEntry Evaluate(const Character& dealer, const Character& target,
                                 const inventory::WeaponInstance& weapon, const weapons::BulletHitData& hitData) = 0;
    virtual DamageEntry Evaluate(const Character* dealer, const Character& target,
                                 const inventory::ExplosiveInstance& explosive,
                                 const weapons::ExplosionContactData& hitData) = 0;
};

} // namespace players
