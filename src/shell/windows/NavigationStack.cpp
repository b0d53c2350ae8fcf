#include "shell/windows/NavigationStack.h"

#include "core/logging/Logger.h"

#include <boost/core/demangle.hpp>

namespace shell {

namespace {

/// Holds while a window is being shown, also when that fails.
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

} // namespace

bool NavigationStack::CanPush(const IWindowPresenter& window) const {
    if (_isShowing) {
        core::Logger::LogError("Open window in Subscribe method is prohibited! Tried to open: {0}",
                               boost::core::demangle(typeid(window).name()));
    }
    return !_isShowing;
}

void NavigationStack::Push(IWindowPresenter& window) {
    if (!CanPush(window)) {
        return;
    }
    {
        const Mark showing(_isShowing);
        IWindowPresenter* const before = Top();
        if (before == &window) {
            window.Unsubscribe();
            window.Subscribe();
        } else {
            if (before) {
                IsPopUp(window) ? before->Unsubscribe() : before->Hide();
            }
            try {
                window.Show();
            } catch (...) {
                window.Hide();
                if (before) {
                    Return(*before);
                }
                throw;
            }
            _windows.push_back(&window);
        }
    }
    window.OnAfterOpen();
}

void NavigationStack::Pop() {
    if (_isShowing) {
        core::Logger::LogError("Can't navigate back while window is opening!");
    } else if (_windows.size() > 1) {
        const Mark showing(_isShowing);
        IWindowPresenter& closed = *_windows.back();
        _windows.pop_back();
        closed.Hide();
        Return(*Top());
    }
}

/// It was in sight below a pop-up, unless that pop-up was open twice.
void NavigationStack::Return(IWindowPresenter& window) {
    window.IsOpened() ? window.Subscribe() : window.Show();
}

void NavigationStack::Unload() {
    IWindowPresenter* const top = Top();
    _windows.clear();
    if (top) {
        top->Unsubscribe();
    }
}

} // namespace shell
