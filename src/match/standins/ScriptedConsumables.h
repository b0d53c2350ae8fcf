#pragma once

#include "core/entities/EntitiesContext.h"
#include "players/input/PlayerInput.h"
#include "players/signals/PlayerListeners.h"

namespace match {

/// Lets bots use what they brought whenever they hit somebody or are hit, until they choose when.
class ScriptedConsumables final : public core::Implements<players::IPlayerDamageListener> {
public:
    ScriptedConsumables(const core::EntitiesContext& entities, players::IPlayerInputHandler& input)
        : _entities(entities), _input(input) {}

    void OnDamageApplied(const players::PlayerDamageSignal& signal) override {
        for (const core::EntityId id : {signal.Damage.Dealer, signal.TargetId}) {
            const auto* player = _entities.TryGet<players::Player>(id);
            if (player && player->Type == players::EPlayerType::Bot) {
                _input.SetInputCommand(id, players::EInputCommand::UseConsumable);
            }
        }
    }

private:
    const core::EntitiesContext& _entities;
    players::IPlayerInputHandler& _input;
};

} // namespace match
