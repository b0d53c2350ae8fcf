#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/ids/IdGenerator.h"
#include "core/mediation/Updatables.h"
#include "physics/IPhysCreator.h"
#include "weapons/Grenades.h"
#include "weapons/WeaponsSettings.h"

namespace weapons {

class GrenadeSpawner final : public core::Implements<IGrenadeSpawner> {
public:
    GrenadeSpawner(core::EntitiesContext& entities, physics::IPhysCreator& creator, core::IIdGenerator& ids,
                   const WeaponsSettings& settings)
        : _entities(entities), _creator(creator), _ids(ids), _settings(settings) {}

    core::EntityId Spawn(core::EntityId playerId, const std::string& physicsTemplate, float lifeTime) override;
    void Despawn(core::EntityId grenadeId) override;

private:
    core::EntitiesContext& _entities;
    physics::IPhysCreator& _creator;
    core::IIdGenerator& _ids;
    const WeaponsSettings& _settings;
};

/// Keeps grenades in the hands of their owners, throws them, and makes them explode when their fuses have burnt down.
class GrenadeController final : public core::Implements<IGrenadeController, core::IUpdatable> {
public:
    explicit GrenadeController(core::EntitiesContext& entities) : _entities(entities) {}

    void PickUpInHand(core::EntityId grenadeId) override;
    void Throw(core::EntityId grenadeId, const core::Vector3& velocity) override;
    void Blow(core::EntityId grenadeId, const core::Vector3& normal) override;
    void Update(float deltaTime) override;

private:
    /// Moves a grenade with its owner's hand, and its trajectory with the owner's aim.
    void Hold(core::EntityId grenadeId, Grenade& grenade);
    /// A grenade starts inside its owner's body. Turns on collisions with the owner once the grenade has left it.
    void UpdateOwnerCollision(core::EntityId grenadeId, Grenade& grenade);

    core::EntitiesContext& _entities;
};

} // namespace weapons
