#pragma once

#include "core/container/Implements.h"
#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "players/input/PlayerInput.h"
#include "weapons/Attacks.h"
#include "weapons/Vision.h"

#include <optional>

namespace match {

/// Lets bots fight until they can think: each turns to the nearest enemy that it sees, and pulls the trigger. Goes
/// after whatever leads them.
class ScriptedFighters final : public core::Implements<core::IEarlyUpdatable> {
public:
    ScriptedFighters(core::EntitiesContext& entities, const weapons::IVisionLineRayCast& vision,
                     const weapons::IDamageableHelper& damageables, players::IPlayerInputHandler& input)
        : _entities(entities), _vision(vision), _damageables(damageables), _input(input) {}

    void EarlyUpdate(float deltaTime) override;

private:
    /// From where it aims to the middle of the enemy.
    std::optional<core::Vector3> FindWayToEnemy(core::EntityId bot) const;
    void Fight(core::EntityId bot, const core::Vector3& wayToEnemy, float deltaTime);

    core::EntitiesContext& _entities;
    const weapons::IVisionLineRayCast& _vision;
    const weapons::IDamageableHelper& _damageables;
    players::IPlayerInputHandler& _input;
};

} // namespace match
