#pragma once

#include "core/container/List.h"
#include "match/GameplaySignals.h"
#include "physics/queries/IPhysAPI.h"
#include "players/damage/DamageServices.h"
#include "weapons/Explosions.h"

namespace weapons {

class ExplosionSignalBus final : public core::Extends<core::BaseSignalBus<IExplosionBus, IExplosionBusSubscriber>> {
public:
    ExplosionSignalBus() { DeclareSignal<ExplosionSignal>(); }
};

class ExplosionsController final : public core::Implements<IExplosionsController, match::IGameOverListener> {
public:
    ExplosionsController(IExplosionBus& bus, const inventory::IExplosiveInstanceDatabase& explosives)
        : _bus(bus), _explosives(explosives) {}

    Explosive MakeExplosion(core::EntityId ownerId, const core::Vector3& position, const core::Vector3& normal,
                            std::optional<float> radiusOverride, Explosive explosive) override;
    Explosive MakeExplosion(core::EntityId ownerId, const core::Vector3& position, const core::Vector3& normal,
                            std::optional<float> radiusOverride, const inventory::ItemId& explosiveItemId,
                            std::shared_ptr<inventory::WeaponInstance> weapon) override;
    void OnGameOver(const match::GameOverSignal&) override { _isGameOver = true; }

private:
    IExplosionBus& _bus;
    const inventory::IExplosiveInstanceDatabase& _explosives;
    bool _isGameOver = false;
};

/// Reports the players reached by an explosion to the contact handlers: those close enough, and not behind a wall.
class ExplosionContactsEmitter final : public core::Implements<IExplosionListener> {
public:
    ExplosionContactsEmitter(core::EntitiesContext& entities, physics::IPhysAPI& physics,
                             const core::List<IExplosionContactHandler>& handlers);

    void OnExplosion(const ExplosionSignal& signal) override;

private:
    core::EntitiesContext& _entities;
    physics::IPhysAPI& _physics;
    const core::List<IExplosionContactHandler>& _handlers;
    int _layers; // all except "Player", the layer of players' movement colliders
};

/// Converts the contacts of an explosion into damage. Only bound if this program simulates the match.
class ExplosionHitHandler final : public core::Implements<IExplosionContactHandler> {
public:
    ExplosionHitHandler(const players::ICharacterDatabase& characters, players::IDamageEvaluator& evaluator,
                        players::IDamageController& damage)
        : _characters(characters), _evaluator(evaluator), _damage(damage) {}

    void OnProcessContact(const ExplosionContactData& contact) override;

private:
    const players::ICharacterDatabase& _characters;
    players::IDamageEvaluator& _evaluator;
    players::IDamageController& _damage;
};

} // namespace weapons
