#pragma once

#include "battle/hud/HudStyle.h"
#include "battle/input/Controls.h"
#include "core/mediation/Updatables.h"
#include "platform/host/Host.h"

namespace battle {

class TopButtonsPanelView final : public shell::APanelView {
public:
    using APanelView::APanelView;

    platform::Button& switchCameraButton = AddButton(panel, HudStyle::ViewButton, "", "player");
};

/// A touch button that switches between first and third person. Other devices have a key for it.
class TopButtonsPanelPresenter final
    : public core::Extends<AHudPanelPresenter<TopButtonsPanelView, EPanelType::TopButtonsPanel>, core::IUpdatable> {
public:
    TopButtonsPanelPresenter(shell::CanvasProvider& canvas, platform::Host& host, UiControls& controls)
        : Extends(canvas), _host(host), _controls(controls) {}

    void Subscribe() override {
        view->switchCameraButton.OnClick.Subscribe(subscribed, [this] { _controls.SwitchCamera(); });
    }
    void Update(float) override {
        if (view) {
            view->switchCameraButton.Object().SetActive(_host.Input().Device() == platform::InputDevice::Touch);
        }
    }

private:
    platform::Host& _host;
    UiControls& _controls;
};

} // namespace battle
