/*
 * Reacts to applied damage by pressing the ability button for the bots on both ends of it. It asks
 * the abilities controller for the state alone; the use itself goes through the input handler, as
 * a command.
 */
#pragma once

#include "core/entities/EntitiesContext.h"
#include "inventory/AbilityControllers.h"
#include "players/input/PlayerInput.h"
#include "players/signals/PlayerListeners.h"

namespace match {

/// Lets bots use their abilities in every fight, until they choose when.
class ScriptedAbilities final : public core::Implements<players::IPlayerDamageListener> {
public:
    ScriptedAbilities(const core::EntitiesContext& entities, players::IPlayerInputHandler& input,
                      const inventory::IActiveAbilitiesController& abilities)
        : _entities(entities), _input(input), _abilities(abilities) {}

    void OnDamageApplied(const players::PlayerDamageSignal& signal) override {
        for (const core::EntityId id : {signal.Damage.Dealer, signal.TargetId}) {
            // TryGet, because neither end of the damage has to be a player; such an entity is
            // skipped.
            const auto* player = _entities.TryGet<players::Player>(id);
            if (player && player->Type == players::EPlayerType::Bot &&
                _abilities.GetAbilityState(id) == inventory::EAbilityState::Ready) {
                _input.SetInputCommand(id, players::EInputCommand::UseActiveAbility);
            }
        }
    }

private:
    const core::EntitiesContext& _entities;
    players::IPlayerInputHandler& _input;
    const inventory::IActiveAbilitiesController& _abilities;
};

} // namespace match
