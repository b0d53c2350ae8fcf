#pragma once

#include "shell/windows/Windows.h"

#include <functional>
#include <vector>

namespace shell {

/// The open windows. Only the top one answers; below it, only what lies under pop-ups is in sight. The first window
/// stays for good.
class NavigationStack {
public:
    /// What a window is told belongs to its place: when that is on top again, the window has been told the same.
    struct Place {
        IWindowPresenter* window;
        std::function<void()> setArguments; // absent when there was nothing to tell
    };

    /// Null before the first window.
    IWindowPresenter* Top() const { return _places.empty() ? nullptr : _places.back().window; }
    /// The windows from the first to the top one. One may be there more than once.
    const std::vector<Place>& Places() const { return _places; }

    /// Opens a window; only an error in the log while another one is being shown. What is on top already begins anew,
    /// in a place of its own when it is told something. When the window can't be shown, all is as before.
    void Push(IWindowPresenter& window, std::function<void()> setArguments = {});
    void Pop();
    /// The windows go with their scene; nothing answers any more.
    void Unload();

private:
    void Close();

    std::vector<Place> _places;
    bool _isShowing = false;
};

} // namespace shell
