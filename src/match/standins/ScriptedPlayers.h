#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "inventory/AbilityControllers.h"
#include "players/input/PlayerInput.h"
#include "players/signals/PlayerListeners.h"

#include <span>

namespace match {

/// Leads bots through the arena until they can think: each keeps to one way round its own half, and comes to everything
/// that there is to run, climb, jump and fall into. They press the same keys as people.
class ScriptedPlayers final : public core::Implements<core::IEarlyUpdatable, players::IPlayerEnableListener> {
public:
    ScriptedPlayers(core::EntitiesContext& entities, players::IPlayerInputHandler& input,
                    inventory::IKineticAbilitiesController& kineticAbilities)
        : _entities(entities), _input(input), _kineticAbilities(kineticAbilities) {}

    void OnPlayerEnable(const players::PlayerEnableSignal& signal) override;
    void EarlyUpdate(float deltaTime) override;

private:
    enum class Deed { Go, Jump, Sprint, Fly, Land };

    /// What to do on coming to a point of the ground.
    struct Step {
        float x;
        float z;
        Deed deed = Deed::Go;
    };
    /// Once at its end, goes on from a step that can be walked to from there.
    struct Way {
        std::span<const Step> steps;
        size_t again;
    };
    struct Walker {
        const Way* way;
        size_t step;
        float side;           // -1 in the other half, where everything is turned half round
        Deed deed = Deed::Go; // still to be done
        bool isPressed = false;
        float seconds = 0; // on the way to the step
    };

    static std::span<const Way> Ways();

    void Lead(core::EntityId id, Walker& walker, float deltaTime);
    void Do(core::EntityId id, Walker& walker);

    core::EntitiesContext& _entities;
    players::IPlayerInputHandler& _input;
    inventory::IKineticAbilitiesController& _kineticAbilities;
    core::Dictionary<core::EntityId, Walker> _walkers;
};

} // namespace match
