#pragma once

#include "core/runtime/Event.h"

namespace game {

/// Watches the line of an online match, and comes back to the match by itself as long as it may go on.
class IReconnectionController {
public:
    virtual ~IReconnectionController() = default;
    /// Told whether the line is lost now.
    virtual core::Event<bool>& ConnectionStatusChanged() = 0;
    /// It won't come back by itself.
    virtual core::Event<>& ShowDisconnectedMessage() = 0;
    /// For who comes too late to hear of that.
    virtual bool IsGivenUp() const = 0;
    /// Then: whether there is nothing to come back to.
    virtual bool IsMatchOver() const = 0;
    /// While the line is lost: whether the server doesn't answer either that had led into the match.
    virtual bool IsServerSilent() const = 0;
    virtual void TryReconnect() = 0;
    /// Gives the match up, and leads to the menu.
    virtual void Exit() = 0;
    /// For testers: loses the line.
    virtual void TestDisconnectCheat() = 0;
};

} // namespace game
