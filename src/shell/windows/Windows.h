#pragma once

#include "core/container/Implements.h"
#include "platform/ui/Build.h"

// The interfaces through which other code uses windows and panels.

namespace meta {
struct BattleFinishModel;
struct GameResultModel;
} // namespace meta

namespace shell {

/// The logic of a window.
class IWindowPresenter {
public:
    virtual ~IWindowPresenter() = default;
    /// Shows the window in front of all others, and calls Subscribe.
    virtual void Show() = 0;
    /// Unsubscribes and hides the window, even if unsubscribing fails.
    virtual void Hide() = 0;
    /// Starts responding to the window's controls and to events in the game.
    virtual void Subscribe() = 0;
    /// Stops responding to controls and events, but leaves the window visible.
    virtual void Unsubscribe() = 0;
    /// Whether the window is visible.
    virtual bool IsOpened() const = 0;
    /// Called once the window is open. Other windows can be opened here, but not in Show or Subscribe.
    virtual void OnAfterOpen() {}
};

/// Marks windows that leave the window below them visible.
class IPopUp {
public:
    virtual ~IPopUp() = default;
};

/// The menu that players can open during a match, to change settings or to leave.
class IMatchMenu {
public:
    virtual ~IMatchMenu() = default;
};

/// A window that needs an argument. Open is called right before the window is shown.
template <class T>
class IOpen {
public:
    virtual ~IOpen() = default;
    virtual void Open(const T& value) = 0;
};

/// The window that shows the result when a match is over.
class IMatchResult : public core::Implements<IOpen<meta::BattleFinishModel>> {};

/// The window that shows the player's rewards for a match.
class IMatchEarnings : public core::Implements<IOpen<meta::GameResultModel>> {};

/// The logic of a panel, a part of a window that its owner can attach and detach.
class IPanelPresenter {
public:
    virtual ~IPanelPresenter() = default;
    /// Shows the panel as the last child of `parent`, or at `index` among its children.
    virtual void Attach(platform::Parent parent, int index = -1) = 0;
    virtual void Detach() = 0;
    /// Starts responding to the panel's controls and to events in the game. Attach doesn't do this.
    virtual void Subscribe() = 0;
    virtual void Unsubscribe() = 0;
};

} // namespace shell
