#pragma once

#include "core/runtime/Lifetime.h"
#include "platform/scene/Guard.h"
#include "shell/windows/CanvasProvider.h"
#include "shell/windows/Windows.h"

// What every window and panel begins with. A view's fields are its layout, a presenter subscribes to them.

namespace shell {

/// What is seen of a window. Comes into sight softly, and takes presses once it stands: the second half of a double
/// click was meant for what lay there before.
class AWindowView : public platform::Component {
public:
    /// All other fields come later, so they can be added to `window`.
    explicit AWindowView(platform::Rectangle& window) : window(window) {}

    virtual void Show();
    virtual void Hide() { Object().SetActive(false); }
    bool IsVisible() const { return Object().IsSelfActive(); }

    void OnEnabled() override;
    void OnUpdate(float deltaSeconds) override;

    platform::Rectangle& window;

private:
    double _since = 0; // when it came into sight, by the program's own time
};

/// The base of all windows' logic: `class SkinsPresenter final : public core::Extends<AWindowPresenter<SkinsView>>`.
template <class View>
class AWindowPresenter : public core::Implements<IWindowPresenter> {
public:
    explicit AWindowPresenter(CanvasProvider& canvas) : view(canvas.Add<View>()) {}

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
    /// The lifetime of what Subscribe begins.
    core::Lifetime subscribed;
};

/// What is seen of a panel.
class APanelView : public platform::Component {
public:
    explicit APanelView(platform::Rectangle& panel) : panel(panel) {}

    void Attach(platform::Parent parent, int index = -1);
    void Detach();

    platform::Rectangle& panel;
    bool isAlwaysVisible = false; // detaching doesn't hide it
};

/// The base of all panels' logic. An owner that asks more of its panels has an interface of its own for them.
template <class View, class Panel = IPanelPresenter>
class APanelPresenter : public core::Implements<Panel> {
public:
    explicit APanelPresenter(CanvasProvider& canvas) : view(canvas.Add<View>()) {}

    void Attach(platform::Parent parent, int index = -1) override { view->Attach(parent, index); }
    void Detach() override {
        if (view) { // the view may have gone with the window that it was in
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
