#pragma once

#include "core/container/Container.h"
#include "core/mediation/Lifecycle.h"
#include "core/runtime/Event.h"
#include "platform/scene/Handle.h"
#include "shell/windows/NavigationStack.h"

#include <functional>
#include <typeinfo>

namespace shell {

/// Opens one window, with what it is told. Does nothing when the window was on top already, or once all windows are
/// gone.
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
    /// Opens the window later: `play.OnClick.Subscribe(shown, windows.Window<Modes>().OpenDeferred())`.
    std::function<void()> OpenDeferred(Args... args) const {
        return [opener = *this, ... args = std::move(args)] { opener.Open(args...); };
    }

private:
    Listener _open;
};

/// Leads from window to window. A window is named by its presenter's class, or by an interface of it, and made by the
/// container when it is first opened.
class WindowsController final : public platform::HandleTarget, public core::Implements<core::IDisposable> {
public:
    explicit WindowsController(core::Container& container) : _container(container) {}

    // Called around every opening and every way back
    core::Event<> OnBeforeWindowOpen;
    core::Event<> OnWindowOpened;

    /// `Window<SkinsPresenter>().Open()`, or with what it is told, `Window<SkinsPresenter, SkinId>().Open(id)`.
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

    /// Opens a window for who has it, and what tells it something.
    void Open(IWindowPresenter& window, std::function<void()> setArguments = {});
    /// Goes back to the window below; the first one stays.
    void Back();

    /// Whether that kind of window is in sight.
    template <class T>
    bool WindowIsOpened() const {
        return IsOpened(typeid(T));
    }
    template <class T>
    bool WindowIsOnTop() const {
        const IWindowPresenter* top = _stack.Top();
        return top && typeid(*top) == typeid(T);
    }
    /// Null before the first one.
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

/// Opens a window when its container starts: `Bind<BeginWindow<MainWindowPresenter>>()`.
template <class T>
class BeginWindow final : public core::Implements<core::IInitializable> {
public:
    explicit BeginWindow(WindowsController& windows) : _windows(windows) {}

    void Initialize() override { _windows.Window<T>().Open(); }

private:
    WindowsController& _windows;
};

} // namespace shell
