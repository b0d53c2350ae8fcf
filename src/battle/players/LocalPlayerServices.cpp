/*
 * Picks the local player's arrival out of all the joins announced on the player bus and passes it
 * on to the listeners, treating a second such arrival as an error.
 */
#include "battle/players/LocalPlayerServices.h"

#include "core/Errors.h"

namespace battle {

LocalPlayerAddedSignalHandler::LocalPlayerAddedSignalHandler(players::IPlayerBusSubscriber& bus,
                                                             const ILocalPlayerProvider& localPlayer,
                                                             const core::List<ILocalPlayerAddedListener>& listeners)
    : _localPlayer(localPlayer), _listeners(listeners) {
    bus.Subscribe<players::PlayerAddedSignal>(_subscription,
                                              core::Method<&LocalPlayerAddedSignalHandler::Process>(this));
}

void LocalPlayerAddedSignalHandler::Process(const players::PlayerAddedSignal& signal) {
    if (!_localPlayer.IsLocal(signal.Player.EntityId)) {
        return;
    }
    // The flag is set before any listener runs and is never cleared, so a second local player
    // throws without a single listener being called.
    if (std::exchange(_hasLocalPlayer, true)) {
        throw core::InvalidOperationError(
            "Trying to add two local players at same time! It may lead to unexpected behaviour!");
    }
    NotifyEach(_listeners, [&](ILocalPlayerAddedListener& listener) { listener.OnLocalPlayerAdded(signal); });
}

} // namespace battle
