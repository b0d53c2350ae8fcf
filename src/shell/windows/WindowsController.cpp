/*
 * Changes the window stack, raising one event before the change and another once it returns, and
 * tells whether a window of a given class is visible.
 */
#include "shell/windows/WindowsController.h"

#include <algorithm>

namespace shell {

void WindowsController::Open(IWindowPresenter& window, std::function<void()> setArguments) {
    OnBeforeWindowOpen();
    _stack.Push(window, std::move(setArguments));
    OnWindowOpened();
}

void WindowsController::Back() {
    OnBeforeWindowOpen();
    _stack.Pop();
    OnWindowOpened();
}

bool WindowsController::IsOpened(const std::type_info& type) const {
    const auto& entries = _stack.Entries();
    const auto found = std::find_if(entries.rbegin(), entries.rend(), [&](const NavigationStack::Entry& entry) {
        const IWindowPresenter& window = *entry.window;
        return typeid(window) == type;
    });
    // An entry may be hidden below another window, so being on the stack isn't enough.
    return found != entries.rend() && found->window->IsOpened();
}

void WindowsController::Dispose() {
    // Openers hold handles to this controller, so from here on they do nothing.
    InvalidateHandles();
    _stack.Unload();
}

} // namespace shell
