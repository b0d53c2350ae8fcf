#pragma once

#include "core/container/Implements.h"
#include "platform/ui/Build.h"

// What others know of windows and panels.

namespace meta {
struct BattleFinishModel;
}

namespace shell {

/// The logic of a window.
class IWindowPresenter {
public:
    virtual ~IWindowPresenter() = default;
    /// Comes into sight before all others, and subscribes.
    virtual void Show() = 0;
    /// Unsubscribes, and vanishes, even when something fails.
    virtual void Hide() = 0;
    /// Begins to answer its controls and the game.
    virtual void Subscribe() = 0;
    /// Answers no more, but stays in sight.
    virtual void Unsubscribe() = 0;
    /// Whether the window is in sight.
    virtual bool IsOpened() const = 0;
    /// The place to open another window from: while this one is being shown, none can be opened.
    virtual void OnAfterOpen() {}
};

/// Marks windows that leave the one below them in sight.
class IPopUp {
public:
    virtual ~IPopUp() = default;
};

/// The window that a match leads to when the player wants out of it.
class IMatchMenu {
public:
    virtual ~IMatchMenu() = default;
};

/// A window that is told something when it is opened, right before it is shown.
template <class T>
class IOpen {
public:
    virtual ~IOpen() = default;
    virtual void Open(const T& value) = 0;
};

/// The window that a match leads to when it is over. It says how the match went, and leads on.
class IMatchResult : public core::Implements<IOpen<meta::BattleFinishModel>> {};

/// The logic of a panel: a part of a window that its owner puts there and takes out again.
class IPanelPresenter {
public:
    virtual ~IPanelPresenter() = default;
    /// Comes into sight below that parent, as its last child or at that place among the children.
    virtual void Attach(platform::Parent parent, int index = -1) = 0;
    virtual void Detach() = 0;
    /// Begins to answer its controls and the game. Attaching it doesn't.
    virtual void Subscribe() = 0;
    virtual void Unsubscribe() = 0;
};

} // namespace shell
