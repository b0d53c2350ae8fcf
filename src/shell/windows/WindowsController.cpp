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
    const auto& places = _stack.Places();
    const auto found = std::find_if(places.rbegin(), places.rend(), [&](const NavigationStack::Place& place) {
        const IWindowPresenter& window = *place.window;
        return typeid(window) == type;
    });
    return found != places.rend() && found->window->IsOpened();
}

void WindowsController::Dispose() {
    InvalidateHandles();
    _stack.Unload();
}

} // namespace shell
