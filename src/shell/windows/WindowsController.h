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
template <class... Told>
class Opener {
public:
    using Listener = std::function<void(const Told&...)>;

    explicit Opener(Listener open = {}) : _open(std::move(open)) {}

    void Open(const Told&... told) const {
        if (_open) {
            _open(told...);
        }
    }
    /// Opens the window later: `play.OnClick.Subscribe(shown, windows.Window<Modes>().OpenDeferred())`.
    std::function<void()> OpenDeferred(Told... told) const {
        return [opener = *this, ... told = std::move(told)] { opener.Open(told...); };
    }

private:
    Listener _open;
};

/// Leads from window to window. A window is named by its presenter's class, or by an interface of it, and made by the
/// container when it is first opened.
class WindowsController final : public platform::Living, public core::Implements<core::IDisposable> {
public:
    explicit WindowsController(core::Container& container) : _container(container) {}

    // Called around every opening and every way back
    core::Event<> OnBeforeWindowOpen;
    core::Event<> OnWindowOpened;

    /// `Window<SkinsPresenter>().Open()`, or with what it is told, `Window<SkinsPresenter, SkinId>().Open(id)`.
    template <class T, class... Told>
    Opener<Told...> Window() {
        static_assert((... && std::is_convertible_v<T*, IOpen<Told>*>), "This window isn't told such a thing.");
        if (WindowIsOnTop<T>()) {
            return Opener<Told...>();
        }
        return Opener<Told...>([self = platform::Handle(*this)](const Told&... told) {
            if (self) {
                self->template Open<T>(told...);
            }
        });
    }

    /// Opens a window for who has it, and what tells it something.
    void Open(IWindowPresenter& window, std::function<void()> tell = {});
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
    template <class T, class... Told>
    void Open(const Told&... told) {
        T& window = _container.Get<T>();
        auto& presenter = dynamic_cast<IWindowPresenter&>(window);
        if constexpr (sizeof...(Told) > 0) {
            Open(presenter, [&window, ... told = told] { (..., static_cast<IOpen<Told>&>(window).Open(told)); });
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
