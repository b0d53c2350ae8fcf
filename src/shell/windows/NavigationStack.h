#pragma once

#include "shell/windows/Windows.h"

#include <functional>
#include <vector>

namespace shell {

/// The stack of open windows. Only the top window responds to input. Opening a window hides the previous top window,
/// unless the new one is a pop-up. The first window can't be closed.
class NavigationStack {
public:
    /// A window and its arguments. The same window can have several entries. When the latest one is closed, the
    /// arguments of the previous one are set again.
    struct Entry {
        IWindowPresenter* window;
        std::function<void()> setArguments; // empty if the window was opened without arguments
    };

    /// Returns null before the first window is opened.
    IWindowPresenter* Top() const { return _entries.empty() ? nullptr : _entries.back().window; }
    /// Returns all entries, from the first window to the top one. A window can have several entries.
    const std::vector<Entry>& Entries() const { return _entries; }

    /// Opens a window. If it is already on top, it is only refreshed, or gets another entry if there are arguments.
    /// Logs an error and does nothing if called while a window is being opened. If the window can't be shown, restores
    /// the previous state and rethrows the error.
    void Push(IWindowPresenter& window, std::function<void()> setArguments = {});
    void Pop();
    /// Empties the stack when the scene ends. The windows stop responding.
    void Unload();

private:
    void Close();

    std::vector<Entry> _entries;
    bool _isShowing = false;
};

} // namespace shell
