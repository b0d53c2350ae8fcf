#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "physics/queries/IPhysAPI.h"
#include "players/character/Character.h"
#include "weapons/Grenades.h"

#include <optional>

namespace weapons {

/// Makes a thrown grenade explode when it touches an enemy of its owner.
class GrenadeDetonationController final : public core::Implements<core::IUpdatable> {
public:
    GrenadeDetonationController(core::EntitiesContext& entities, physics::IPhysAPI& physics,
                                IGrenadeController& grenades, const players::ICharacterDatabase& characters);

    void Update(float deltaTime) override;

private:
    /// Returns the normal of the surface where the grenade touches an enemy; nullopt if it touches none.
    std::optional<core::Vector3> FindContact(core::EntityId grenadeId, const Grenade& grenade);
    bool IsEnemy(core::EntityId ownerId, core::EntityId other) const;

    core::EntitiesContext& _entities;
    physics::IPhysAPI& _physics;
    IGrenadeController& _grenades;
    const players::ICharacterDatabase& _characters;
    int32_t _layers;
};

} // namespace weapons
