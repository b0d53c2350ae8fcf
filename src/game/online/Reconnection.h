#pragma once

#include "core/runtime/Event.h"

namespace game {

/// Monitors the connection to an online match, and reconnects automatically as long as the match may still be running.
class IReconnectionController {
public:
    virtual ~IReconnectionController() = default;
    /// Raised with true when the connection is lost and after each failed attempt to restore it, and with false when it
    /// is restored. TryReconnect raises it with false and then true, to close the window that offered to retry.
    virtual core::Event<bool>& ConnectionStatusChanged() = 0;
    /// Raised when the game gives up reconnecting automatically, and when Exit ends a match that no longer responds.
    virtual core::Event<>& ShowDisconnectedMessage() = 0;
    /// Whether the game has given up reconnecting. Objects created after ShowDisconnectedMessage was raised must check
    /// this, because they have missed the event.
    virtual bool IsGivenUp() const = 0;
    /// Whether the game has given up reconnecting because the match has ended.
    virtual bool IsMatchOver() const = 0;
    /// Whether the game has given up reconnecting because the match's server has stopped responding to anyone. The
    /// match may still continue. False if the player's score isn't known yet, because the match was still loading.
    virtual bool IsMatchSilent() const = 0;
    /// Whether the matchmaking server has also stopped responding while the connection to the match is lost.
    virtual bool IsServerSilent() const = 0;
    virtual void TryReconnect() = 0;
    /// Abandons the match and returns to the menu. If IsMatchSilent is true, the match ends instead, and its last known
    /// score counts if it had begun.
    virtual void Exit() = 0;
    /// Cuts the connection, for testing.
    virtual void TestDisconnectCheat() = 0;
};

} // namespace game
