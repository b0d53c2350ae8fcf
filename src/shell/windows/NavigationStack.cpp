#include "shell/windows/NavigationStack.h"

#include "core/logging/Logger.h"

#include <boost/core/demangle.hpp>

#include <algorithm>

namespace shell {

namespace {

/// Sets a flag while a window is being shown, and resets it even after an error.
class Mark {
public:
    explicit Mark(bool& flag) : _flag(flag) { _flag = true; }
    ~Mark() { _flag = false; }

private:
    bool& _flag;
};

bool IsPopUp(const IWindowPresenter& window) {
    return dynamic_cast<const IPopUp*>(&window);
}

/// Makes a window stop responding, but leaves it visible. If that fails, hides the window, which ends all its
/// subscriptions.
void Silence(IWindowPresenter& window) {
    try {
        window.Unsubscribe();
    } catch (const std::exception& error) {
        core::Logger::LogException(error);
        window.Hide();
    }
}

/// Makes a window respond again. It is usually still visible below a pop-up; otherwise it is shown again.
void Return(IWindowPresenter& window) {
    window.IsOpened() ? window.Subscribe() : window.Show();
}

} // namespace

void NavigationStack::Push(IWindowPresenter& window, std::function<void()> setArguments) {
    if (_isShowing) {
        core::Logger::LogError("Open window in Subscribe method is prohibited! Tried to open: {0}",
                               boost::core::demangle(typeid(window).name()));
        return;
    }
    {
        const Mark showing(_isShowing);
        IWindowPresenter* const before = Top();
        if (before == &window && !setArguments) {
            Silence(window);
            Return(window);
        } else {
            if (before) {
                IsPopUp(window) && before != &window ? Silence(*before) : before->Hide();
            }
            // Added before the window is shown, because the window may query the top of the stack.
            _entries.push_back({&window, std::move(setArguments)});
            try {
                if (_entries.back().setArguments) {
                    _entries.back().setArguments();
                }
                window.Show();
            } catch (...) {
                Close();
                throw;
            }
        }
    }
    window.OnAfterOpen();
}

void NavigationStack::Pop() {
    if (_isShowing) {
        core::Logger::LogError("Can't navigate back while window is opening!");
    } else if (_entries.size() > 1) {
        const Mark showing(_isShowing);
        Close();
    }
}

/// Closes the top window and returns to the one below. If returning fails, closes that one too, unless it is the last.
void NavigationStack::Close() {
    if (_entries.empty()) { // the scene has ended in the meantime
        return;
    }
    IWindowPresenter& closed = *Top();
    _entries.pop_back();
    closed.Hide();
    const auto below = std::find_if(_entries.rbegin(), _entries.rend(),
                                    [&](const Entry& entry) { return entry.window == &closed && entry.setArguments; });
    if (below != _entries.rend()) {
        below->setArguments();
    }
    if (IWindowPresenter* top = Top()) {
        try {
            Return(*top);
        } catch (const std::exception& error) {
            if (_entries.size() == 1) {
                throw;
            }
            core::Logger::LogException(error);
            // Otherwise the player would be stuck in a window that doesn't respond.
            Close();
        }
    }
}

void NavigationStack::Unload() {
    IWindowPresenter* const top = Top();
    _entries.clear();
    if (top) {
        top->Unsubscribe();
    }
}

} // namespace shell
