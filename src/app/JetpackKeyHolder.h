/*
 * Keeps a person of type Local in the air by issuing the commands for selecting and activating the
 * kinetic ability whenever that ability isn't active. It keeps no state of its own: each update
 * looks at the players afresh, so it resumes by itself after a respawn.
 */
#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "inventory/AbilityControllers.h"
#include "players/input/PlayerInput.h"
#include "players/registry/Players.h"

namespace app {

/// Holds the jetpack key for a person who otherwise does nothing.
class JetpackKeyHolder final : public core::Implements<core::IEarlyUpdatable> {
public:
    JetpackKeyHolder(core::EntitiesContext& entities, players::IPlayerInputHandler& input,
                     inventory::IKineticAbilitiesController& abilities)
        : _entities(entities), _input(input), _abilities(abilities) {}

    void EarlyUpdate(float) override {
        for (const players::Player& player : _entities.Values<players::Player>()) {
            // Bots are left to their own input, and disabled players get no commands.
            const bool isPlaying = player.Type == players::EPlayerType::Local && player.Enabled;
            // While the ability is active nothing is sent, so the commands aren't repeated during
            // a flight.
            if (isPlaying && !_abilities.IsAbilityActive(player.EntityId)) {
                // Selected before it is activated, so that the activation applies to the selected
                // ability.
                _input.SetInputCommand(player.EntityId, players::EInputCommand::SelectKineticAbility, 1);
                _input.SetInputCommand(player.EntityId, players::EInputCommand::KineticAbilityActivate);
            }
        }
    }

private:
    core::EntitiesContext& _entities;
    players::IPlayerInputHandler& _input;
    inventory::IKineticAbilitiesController& _abilities;
};

} // namespace app
