#pragma once

#include "battle/hud/Looks.h"
#include "battle/input/Controls.h"
#include "core/mediation/Updatables.h"
#include "platform/host/Host.h"
#include "players/registry/PlayerInfo.h"

namespace battle {

class TopButtonsPanelView final : public shell::APanelView {
public:
    using APanelView::APanelView;

    platform::Button& switchCameraButton = AddButton(panel, Looks::TopButton(1, true), "", "eye");
};

/// Lets fingers change between the own eyes and the shoulder, for which others have a key.
class TopButtonsPanelPresenter final
    : public core::Extends<AHudPanelPresenter<TopButtonsPanelView, EPanelType::TopButtonsPanel>, core::IUpdatable> {
public:
    TopButtonsPanelPresenter(shell::CanvasProvider& canvas, platform::Host& host, UiControls& controls,
                             const players::MatchInfo& match)
        : Extends(canvas), _host(host), _controls(controls), _match(match) {}

    void Subscribe() override {
        view->switchCameraButton.Area().place = Looks::TopButton(1, _match.GameMode != game::EGameMode::Tutorial);
        view->switchCameraButton.OnClick.Subscribe(subscribed, [this] { _controls.SwitchCamera(); });
    }
    void Update(float) override {
        if (view) {
            view->switchCameraButton.Object().SetActive(_host.Input().Device() == platform::InputDevice::Fingers);
        }
    }

private:
    platform::Host& _host;
    UiControls& _controls;
    const players::MatchInfo& _match;
};

} // namespace battle
