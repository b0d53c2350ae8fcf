#include "shell/windows/WindowsController.h"

#include <algorithm>

namespace shell {

void WindowsController::Back() {
    OnBeforeWindowOpen();
    _stack.Pop();
    OnWindowOpened();
}

bool WindowsController::IsOpened(const std::type_info& type) const {
    const auto& windows = _stack.Windows();
    const auto found = std::find_if(windows.rbegin(), windows.rend(),
                                    [&](const IWindowPresenter* window) { return typeid(*window) == type; });
    return found != windows.rend() && (*found)->IsOpened();
}

void WindowsController::Dispose() {
    EndLife();
    _stack.Unload();
}

} // namespace shell
