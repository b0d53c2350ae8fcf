#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "physics/queries/IPhysAPI.h"
#include "players/damage/DamageServices.h"
#include "players/registry/Players.h"
#include "weapons/Contacts.h"

namespace match {

/// Lets bots hurt each other until they have weapons: in turn, each hits the nearest enemy in its sight, by another
/// kind of damage every time.
class ScriptedHits final : public core::Implements<core::IUpdatable> {
public:
    ScriptedHits(core::EntitiesContext& entities, physics::IPhysAPI& physics, weapons::IBulletHitPublisher& hits,
                 players::IDamageEvaluator& evaluator, players::IDamageController& damage)
        : _entities(entities), _physics(physics), _hits(hits), _evaluator(evaluator), _damage(damage) {}

    void Update(float deltaTime) override;

private:
    /// Whether somebody was in sight.
    bool Attack(core::EntityId dealer);
    void Explode(const weapons::BulletHitData& hit);

    core::EntitiesContext& _entities;
    physics::IPhysAPI& _physics;
    weapons::IBulletHitPublisher& _hits;
    players::IDamageEvaluator& _evaluator;
    players::IDamageController& _damage;
    float _pause = 0; // seconds until the next hit
    size_t _turns = 0;
    size_t _blows = 0;
};

} // namespace match
