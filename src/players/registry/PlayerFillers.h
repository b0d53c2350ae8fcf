/*
 * Turns the signals for added and removed players into component changes on their entities, by
 * passing each signal to a list of fillers, one of which is a template that attaches a T and later
 * takes it off.
 */
#pragma once

#include "core/container/List.h"
#include "core/entities/EntitiesContext.h"
#include "players/registry/PlayerServices.h"
#include "players/signals/PlayerListeners.h"

namespace players {

/// Has each filler add its component to a new player, before other listeners are notified.
class PlayerFillerManager final : public core::Implements<IPlayerAddedListener, IPlayerRemovedListener> {
public:
    explicit PlayerFillerManager(const core::List<IPlayerFiller>& fillers) : _fillers(fillers) {}

    void OnPlayerAdded(const PlayerAddedSignal& signal) override {
        for (IPlayerFiller& filler : _fillers) {
            filler.OnAdded(signal);
        }
    }
    // Runs in the same order as adding, not in reverse, so components from earlier fillers may
    // already be gone when a later filler is called.
    void OnPlayerRemoved(const PlayerRemovedSignal& signal) override {
        for (IPlayerFiller& filler : _fillers) {
            filler.OnRemoved(signal);
        }
    }

private:
    // Held by reference, so the list has to outlive this manager.
    const core::List<IPlayerFiller>& _fillers;
};

/// Adds a default-constructed T to every new player.
template <class T>
class PlayerComponentFiller final : public core::Implements<IPlayerFiller> {
public:
    explicit PlayerComponentFiller(core::EntitiesContext& entities) : _entities(entities) {}

    void OnAdded(const PlayerAddedSignal& signal) override {
        _entities.Add(signal.Player.EntityId, std::make_shared<T>());
    }
    // The component is found by its type alone, so this takes off the entity's T even if it was
    // replaced after OnAdded.
    void OnRemoved(const PlayerRemovedSignal& signal) override { _entities.Remove<T>(signal.Player.EntityId); }

private:
    core::EntitiesContext& _entities;
};

} // namespace players
