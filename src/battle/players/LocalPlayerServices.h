/*
 * Narrows general player events down to those of the player on this device. The handler subscribes
 * to the player bus on construction, filters the joins and stays subscribed until it is disposed.
 * Signals raised about the local player later on travel over a separate bus, and an alias connects
 * one of them, the health level, to its listener interface.
 */
#pragma once

#include "battle/Listeners.h"
#include "battle/players/LocalPlayer.h"
#include "core/container/List.h"
#include "players/signals/PlayerSignalBus.h"

namespace battle {

/// Notifies all listeners when the local player has joined. Throws if that happens twice.
class LocalPlayerAddedSignalHandler final : public core::Implements<core::IDisposable> {
public:
    LocalPlayerAddedSignalHandler(players::IPlayerBusSubscriber& bus, const ILocalPlayerProvider& localPlayer,
                                  const core::List<ILocalPlayerAddedListener>& listeners);
    // The subscription's callback points to this handler, so it must end before the handler is
    // destroyed.
    void Dispose() override { _subscription.End(); }

private:
    void Process(const players::PlayerAddedSignal& signal);

    const ILocalPlayerProvider& _localPlayer;
    const core::List<ILocalPlayerAddedListener> _listeners;
    bool _hasLocalPlayer = false;
    core::Lifetime _subscription;
};

class ClientPlayerSignalBus final
    : public core::Extends<core::BaseSignalBus<IClientPlayerBus, IClientPlayerBusSubscriber>> {
public:
    ClientPlayerSignalBus() { DeclareSignal<LocalPlayerHealthLevelChangedSignal>(); }
};

using PlayerHealthLevelChangedSignalHandler =
    ViewSignalHandler<LocalPlayerHealthLevelChangedSignal,
                      &IPlayerHealthLevelChangedListener::OnPlayerHealthLevelChange>;

} // namespace battle
