#include "shell/windows/NavigationStack.h"

#include "core/logging/Logger.h"

#include <boost/core/demangle.hpp>

#include <algorithm>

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

/// Silences a window: it answers no more, but stays in sight. One that fails at that vanishes, which ends all it
/// listens to.
void Silence(IWindowPresenter& window) {
    try {
        window.Unsubscribe();
    } catch (const std::exception& error) {
        core::Logger::LogException(error);
        window.Hide();
    }
}

/// Returns to a window. It was in sight below a pop-up, unless that pop-up was open twice.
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
            _places.push_back({&window, std::move(setArguments)}); // first, so that it may ask what is on top
            try {
                if (_places.back().setArguments) {
                    _places.back().setArguments();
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
    } else if (_places.size() > 1) {
        const Mark showing(_isShowing);
        Close();
    }
}

/// What lies below the top one answers again, or is closed too when it fails at that.
void NavigationStack::Close() {
    if (_places.empty()) { // the scene has gone meanwhile
        return;
    }
    IWindowPresenter& closed = *Top();
    _places.pop_back();
    closed.Hide();
    const auto below = std::find_if(_places.rbegin(), _places.rend(),
                                    [&](const Place& place) { return place.window == &closed && place.setArguments; });
    if (below != _places.rend()) {
        below->setArguments();
    }
    if (IWindowPresenter* top = Top()) {
        try {
            Return(*top);
        } catch (const std::exception& error) {
            if (_places.size() == 1) {
                throw;
            }
            core::Logger::LogException(error); // the window would lie there without a way out
            Close();
        }
    }
}

void NavigationStack::Unload() {
    IWindowPresenter* const top = Top();
    _places.clear();
    if (top) {
        top->Unsubscribe();
    }
}

} // namespace shell
