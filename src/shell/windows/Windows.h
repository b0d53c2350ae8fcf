#pragma once

// What the navigation and those who open windows know of a window.

namespace shell {

/// The logic of a window.
class IWindowPresenter {
public:
    virtual ~IWindowPresenter() = default;
    /// Comes into sight before all others, and subscribes.
    virtual void Show() = 0;
    /// Unsubscribes, and vanishes.
    virtual void Hide() = 0;
    /// Begins to answer its controls and the game.
    virtual void Subscribe() = 0;
    /// Answers no more, but stays in sight.
    virtual void Unsubscribe() = 0;
    /// Whether it is in sight.
    virtual bool IsOpened() const = 0;
    /// The place to open another window from: while this one is being shown, none can be opened.
    virtual void OnAfterOpen() {}
};

/// Marks windows that leave the one below them in sight.
class IPopUp {
public:
    virtual ~IPopUp() = default;
};

/// A window that is told something when it is opened, right before it is shown.
template <class T>
class IOpen {
public:
    virtual ~IOpen() = default;
    virtual void Open(const T& value) = 0;
};

} // namespace shell
