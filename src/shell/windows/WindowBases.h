#pragma once

#include "core/runtime/Lifetime.h"
#include "shell/windows/CanvasProvider.h"
#include "shell/windows/Windows.h"

// What every window and panel begins with. A view's fields are its layout, a presenter subscribes to them.

namespace shell {

/// What is seen of a window. Comes into sight softly.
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
    float _seconds = 0; // in sight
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
        Unsubscribe();
        view.Hide();
    }
    void Unsubscribe() override { subscribed.End(); }
    bool IsOpened() const override { return view.IsVisible(); }

    View& view;

protected:
    /// For what Subscribe begins.
    core::Lifetime subscribed;
};

/// What is seen of a panel: a part that its owner puts into a window and takes out again.
class APanelView : public platform::Component {
public:
    explicit APanelView(platform::Rectangle& panel) : panel(panel) {}

    /// Below that parent and in sight, as its last child or at that place among the children.
    void Attach(platform::Parent parent, int index = -1);
    void Detach();

    platform::Rectangle& panel;
    bool isAlwaysVisible = false; // detaching doesn't hide it
};

/// The base of all panels' logic. Its owner subscribes and unsubscribes it.
template <class View>
class APanelPresenter {
public:
    explicit APanelPresenter(CanvasProvider& canvas) : view(canvas.Add<View>()) {}
    virtual ~APanelPresenter() = default;

    virtual void Attach(platform::Parent parent, int index = -1) { view->Attach(parent, index); }
    virtual void Detach() {
        if (view) { // it may have gone with the window that it was in
            view->Detach();
        }
    }
    virtual void Subscribe() = 0;
    virtual void Unsubscribe() { subscribed.End(); }

    platform::Handle<View> view;

protected:
    core::Lifetime subscribed;
};

} // namespace shell
