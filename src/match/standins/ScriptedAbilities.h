#pragma once

#include "core/entities/EntitiesContext.h"
#include "inventory/AbilityControllers.h"
#include "players/input/PlayerInput.h"
#include "players/signals/PlayerListeners.h"

namespace match {

/// Gives the players abilities of every kind until they choose their own, and lets bots use them in every fight until
/// they can think.
class ScriptedAbilities final : public core::Implements<players::IPlayerAddedListener, players::IPlayerDamageListener> {
public:
    ScriptedAbilities(const core::EntitiesContext& entities, players::IPlayerInputHandler& input,
                      inventory::IActiveAbilitiesController& active, inventory::IPassiveAbilitiesController& passive,
                      inventory::IKineticAbilitiesController& kinetic)
        : _entities(entities), _input(input), _active(active), _passive(passive), _kinetic(kinetic) {}

    void OnPlayerAdded(const players::PlayerAddedSignal& signal) override;
    void OnDamageApplied(const players::PlayerDamageSignal& signal) override;

private:
    const core::EntitiesContext& _entities;
    players::IPlayerInputHandler& _input;
    inventory::IActiveAbilitiesController& _active;
    inventory::IPassiveAbilitiesController& _passive;
    inventory::IKineticAbilitiesController& _kinetic;
};

} // namespace match
