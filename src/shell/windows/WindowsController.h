#pragma once

#include "core/container/Container.h"
#include "core/mediation/Lifecycle.h"
#include "core/runtime/Event.h"
#include "platform/scene/Handle.h"
#include "shell/windows/NavigationStack.h"

#include <functional>
#include <typeinfo>

namespace shell {

/// Opens a window with its arguments. Does nothing if the window was on top when the opener was created, or if the
/// scene has ended.
template <class... Args>
class Opener {
public:
    using Listener = std::function<void(const Args&...)>;

    explicit Opener(Listener open = {}) : _open(std::move(open)) {}

    void Open(const Args&... args) const {
        if (_open) {
            _open(args...);
        }
    }
    /// Returns a callback that opens the window:
    /// `play.OnClick.Subscribe(shown, windows.Window<Modes>().OpenDeferred())`.
    std::function<void()> OpenDeferred(Args... args) const {
        return [opener = *this, ... args = std::move(args)] { opener.Open(args...); };
    }

private:
    Listener _open;
};

/// Opens and closes a scene's windows. A window is identified by its presenter's class or by one of its interfaces. The
/// container creates the presenter when the window is first opened.
class WindowsController final : public platform::HandleTarget, public core::Implements<core::IDisposable> {
public:
    explicit WindowsController(core::Container& container) : _container(container) {}

    // Raised before and after every attempt to open a window or go back
    core::Event<> OnBeforeWindowOpen;
    core::Event<> OnWindowOpened;

    /// Returns an opener for a window: `Window<SkinsPresenter>().Open()`, or with an argument,
    /// `Window<SkinsPresenter, SkinId>().Open(id)`.
    template <class T, class... Args>
    Opener<Args...> Window() {
        static_assert((... && std::is_convertible_v<T*, IOpen<Args>*>), "This window does not take these arguments.");
        if (WindowIsOnTop<T>()) {
            return Opener<Args...>();
        }
        return Opener<Args...>([self = platform::Handle(*this)](const Args&... args) {
            if (self) {
                self->template Open<T>(args...);
            }
        });
    }

    /// Opens a given window. `setArguments` is called right before the window is shown.
    void Open(IWindowPresenter& window, std::function<void()> setArguments = {});
    /// Closes the top window. The first window stays open.
    void Back();

    /// Whether a window of this class is visible.
    template <class T>
    bool WindowIsOpened() const {
        return IsOpened(typeid(T));
    }
    template <class T>
    bool WindowIsOnTop() const {
        const IWindowPresenter* top = _stack.Top();
        return top && typeid(*top) == typeid(T);
    }
    /// Returns null before the first window is opened.
    const IWindowPresenter* Top() const { return _stack.Top(); }
    bool IsOnTop(const IWindowPresenter& window) const { return _stack.Top() == &window; }

    void Dispose() override;

private:
    template <class T, class... Args>
    void Open(const Args&... args) {
        T& window = _container.Get<T>();
        auto& presenter = dynamic_cast<IWindowPresenter&>(window);
        if constexpr (sizeof...(Args) > 0) {
            Open(presenter, [&window, ... args = args] { (..., static_cast<IOpen<Args>&>(window).Open(args)); });
        } else {
            Open(presenter);
        }
    }
    bool IsOpened(const std::type_info& type) const;

    core::Container& _container;
    NavigationStack _stack;
};

/// Opens a window when the scene starts: `Bind<BeginWindow<MainWindowPresenter>>()`.
template <class T>
class BeginWindow final : public core::Implements<core::IInitializable> {
public:
    explicit BeginWindow(WindowsController& windows) : _windows(windows) {}

    void Initialize() override { _windows.Window<T>().Open(); }

private:
    WindowsController& _windows;
};

} // namespace shell
