/*
 * Declares the listener that gives bots their AI component and switches their behaviour trees on
 * and off. A bot must be added before it can be enabled, because enabling and stopping look up the
 * component and do nothing without it.
 */
#pragma once

#include "bots/AiBehaviourController.h"
#include "players/registry/PlayerServices.h"
#include "players/signals/PlayerListeners.h"

namespace bots {

/// Sends every living bot on patrol, until there are bots of different kinds for different modes.
class PatrollingBots final : public core::Implements<players::IPlayerFiller, players::IPlayerEnableListener,
                                                     players::IPlayerDisableListener, players::IPlayerDeadListener> {
public:
    // Keeps references only; both arguments must outlive this object.
    PatrollingBots(core::EntitiesContext& entities, AiBehaviourController& behaviours)
        : _entities(entities), _behaviours(behaviours) {}

    void OnAdded(const players::PlayerAddedSignal& signal) override;
    void OnRemoved(const players::PlayerRemovedSignal& signal) override;
    void OnPlayerEnable(const players::PlayerEnableSignal& signal) override;
    void OnPlayerDisable(const players::PlayerDisableSignal& signal) override { Stop(signal.Player.EntityId); }
    void OnPlayerDead(const players::PlayerDeadSignal& signal) override { Stop(signal.Player.EntityId); }

private:
    // Shared by disabling and death. Marks the AI as disabled and stops its tree but keeps the
    // component, so that OnPlayerEnable can start it again.
    void Stop(core::EntityId id);

    core::EntitiesContext& _entities;
    AiBehaviourController& _behaviours;
};

} // namespace bots
