#pragma once

#include "core/runtime/Event.h"

namespace game {

/// Watches the line of an online match, and comes back to the match by itself as long as it may go on.
class IReconnectionController {
public:
    virtual ~IReconnectionController() = default;
    /// Called with whether the line is lost now.
    virtual core::Event<bool>& ConnectionStatusChanged() = 0;
    /// Called when the line won't come back by itself.
    virtual core::Event<>& ShowDisconnectedMessage() = 0;
    /// Whether the line was given up, for who comes too late to hear of that.
    virtual bool IsGivenUp() const = 0;
    /// Whether a line that was given up has nothing to come back to.
    virtual bool IsMatchOver() const = 0;
    /// Whether the server that had led into the match doesn't answer either, while the line is lost.
    virtual bool IsServerSilent() const = 0;
    virtual void TryReconnect() = 0;
    /// Gives the match up, and leads to the menu.
    virtual void Exit() = 0;
    /// Loses the line, for testers.
    virtual void TestDisconnectCheat() = 0;
};

} // namespace game
