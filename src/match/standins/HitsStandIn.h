#pragma once

#include "core/entities/EntitiesContext.h"
#include "physics/queries/IPhysAPI.h"
#include "players/damage/DamageServices.h"
#include "weapons/Contacts.h"

namespace match {

/// Deals hits of any kind until there are weapons.
class HitsStandIn {
public:
    HitsStandIn(core::EntitiesContext& entities, physics::IPhysAPI& physics, weapons::IBulletHitPublisher& hits,
                players::IDamageEvaluator& evaluator, players::IDamageController& damage)
        : _entities(entities), _physics(physics), _hits(hits), _evaluator(evaluator), _damage(damage) {}

    /// The first that the ray meets, with a null target when that is no hit box.
    weapons::BulletHitData Aim(core::EntityId dealer, const core::Vector3& origin, const core::Vector3& direction,
                               float distance);
    void Deal(inventory::EDamageType kind, weapons::BulletHitData hit);

private:
    void Explode(const weapons::BulletHitData& hit);

    core::EntitiesContext& _entities;
    physics::IPhysAPI& _physics;
    weapons::IBulletHitPublisher& _hits;
    players::IDamageEvaluator& _evaluator;
    players::IDamageController& _damage;
};

} // namespace match
