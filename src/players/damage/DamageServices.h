#pragma once

#include "players/character/Character.h"
#include "players/damage/DamageFilter.h"
#include "weapons/Contacts.h"

namespace players {

class IDamageController {
public:
    virtual ~IDamageController() = default;
    virtual bool CanAddDamage(core::EntityId dealerId, core::EntityId targetId, EDamageFilter damageFilter) const = 0;
    /// Queues the damage; it is applied with the next update.
    virtual void AddDamage(core::EntityId targetId, const DamageEntry& damage) = 0;
};

class IDamageSystem {
public:
    virtual ~IDamageSystem() = default;
    /// Records damage that the game server reports, as done now. The armour takes it; health comes with the server's
    /// state.
    virtual void Damage_Network(core::EntityId targetId, core::EntityId dealerId, inventory::EDamageType damageType,
                                physics::EBodyLimb limb, float amount, bool isQuickAttack) = 0;
};

/// Turns a hit into the damage it does. An explosion may have no dealer.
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
