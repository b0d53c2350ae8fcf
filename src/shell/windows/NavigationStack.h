#pragma once

#include "shell/windows/Windows.h"

#include <vector>

namespace shell {

/// The open windows. Only the top one answers; below it, only what lies under pop-ups is in sight. The first window
/// stays for good.
class NavigationStack {
public:
    /// Null before the first window.
    IWindowPresenter* Top() const { return _windows.empty() ? nullptr : _windows.back(); }
    /// From the first to the top one. A window may be there more than once.
    const std::vector<IWindowPresenter*>& Windows() const { return _windows; }

    /// False, and an error in the log, while a window is being shown.
    bool CanPush(const IWindowPresenter& window) const;
    /// What is on top already begins anew with what it was told. When the window can't be shown, all is as before.
    void Push(IWindowPresenter& window);
    void Pop();
    /// The windows go with their scene; nothing answers any more.
    void Unload();

private:
    static void Return(IWindowPresenter& window);

    std::vector<IWindowPresenter*> _windows;
    bool _isShowing = false;
};

} // namespace shell
