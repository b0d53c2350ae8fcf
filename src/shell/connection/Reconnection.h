#pragma once

namespace shell {

/// What the player can do once an online match has lost its server.
class IReconnectionController {
public:
    virtual ~IReconnectionController() = default;
    virtual void TryReconnect() = 0;
    /// Gives the match up, and leads to the menu.
    virtual void Exit() = 0;
};

/// Opens as a window that says so.
class IConnectionLostPresenter {
public:
    virtual ~IConnectionLostPresenter() = default;
};

} // namespace shell
