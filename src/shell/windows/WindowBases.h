#pragma once

#include "core/runtime/Lifetime.h"
#include "platform/scene/Guard.h"
#include "shell/windows/CanvasProvider.h"
#include "shell/windows/Windows.h"

// Base classes for windows and panels. A view's fields are its controls, to which its presenter subscribes.

namespace shell {

/// The view of a window. It fades in, and ignores clicks for that time, because the second half of a double click may
/// have been meant for the previous window.
class AWindowView : public platform::Component {
public:
    /// Initialises `window` before the fields of derived classes, so that they can be added to it.
    explicit AWindowView(platform::Rectangle& window) : window(window) {}

    virtual void Show();
    virtual void Hide() { Object().SetActive(false); }
    bool IsVisible() const { return Object().IsSelfActive(); }

    /// Whether the window is above the load screen. Set by windows that may need a press while a match is loading.
    static constexpr bool CoversLoadScreen = false;

    void OnEnabled() override;
    void OnUpdate(float deltaSeconds) override;

    platform::Rectangle& window;

private:
    void SetAlpha(float alpha);

    double _shownAt = 0; // when the window was shown, in real seconds
    bool _fadesIn = true;
};

/// Base class for the logic of windows:
/// `class SkinsPresenter final : public core::Extends<AWindowPresenter<SkinsView>>`.
template <class View>
class AWindowPresenter : public core::Implements<IWindowPresenter> {
public:
    explicit AWindowPresenter(CanvasProvider& canvas) : view(canvas.Add<View>(View::CoversLoadScreen)) {}

    void Show() override {
        view.Show();
        Subscribe();
    }
    void Hide() override {
        platform::RunGuarded([] { return core::TypeName<View>(); }, [this] { Unsubscribe(); });
        subscribed.End();
        view.Hide();
    }
    void Unsubscribe() override { subscribed.End(); }
    bool IsOpened() const override { return view.IsVisible(); }

    View& view;

protected:
    /// For subscriptions made in Subscribe. They end when Unsubscribe is called or the window is hidden.
    core::Lifetime subscribed;
};

/// Base class for the views of panels.
class APanelView : public platform::Component {
public:
    explicit APanelView(platform::Rectangle& panel) : panel(panel) {}

    void Attach(platform::Parent parent, int index = -1);
    /// Attaches the panel in front of everything else in its parent, even if the panel was already there.
    void AttachInFront(platform::Parent parent);
    void Detach();

    platform::Rectangle& panel;
    bool isAlwaysVisible = false; // stays visible when the panel is detached
};

/// Base class for the logic of panels. Owners that need more functions can define their own interface for `Panel`.
template <class View, class Panel = IPanelPresenter>
class APanelPresenter : public core::Implements<Panel> {
public:
    explicit APanelPresenter(CanvasProvider& canvas) : view(canvas.Add<View>()) {}

    void Attach(platform::Parent parent, int index = -1) override { view->Attach(parent, index); }
    void Detach() override {
        if (view) { // null if the panel was in a window that has been destroyed
            view->Detach();
        }
    }
    void Subscribe() override {}
    void Unsubscribe() override { subscribed.End(); }

    platform::Handle<View> view;

protected:
    core::Lifetime subscribed;
};

} // namespace shell
