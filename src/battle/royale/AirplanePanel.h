#pragma once

#include "battle/cameras/CameraControllers.h"
#include "battle/hud/Widgets.h"
#include "battle/input/Controls.h"
#include "battle/input/Touch.h"
#include "core/mediation/Updatables.h"
#include "platform/host/Host.h"

namespace battle::royale {

class AirplanePanelView final : public shell::APanelView {
public:
    using APanelView::APanelView;

    TouchPriorityController priorities;
    TouchLookJoystickBehaviour& look = AddLook();
    platform::Button& airdropButton =
        AddButton(panel, Placement::At({0.5f, 0}, {330, 64}, {0, 48}),
                  {"Windows/Battle.Airdrop", {{"key", std::string()}}}, {}, platform::ButtonKind::Main);
    /// Explains how to glide a long way after jumping.
    TextBanner glide{panel, Placement::At({0.5f, 0}, {}, {0, 8}), Style::Small};
    /// Explains the goal of the round.
    TextBanner goal{panel, Placement::At({0.5f, 0}, {}, {0, 132}), Style::Heading};

private:
    TouchLookJoystickBehaviour& AddLook();
};

/// The panel for looking around in the airplane and jumping out.
class AirplanePanelPresenter final
    : public core::Extends<AHudPanelPresenter<AirplanePanelView, EPanelType::AirplanePanel>, core::IUpdatable> {
public:
    AirplanePanelPresenter(shell::CanvasProvider& canvas, platform::Host& host, UiControls& controls,
                           const IPlayerControlsHelper& helper, const shell::MatchPause& pause,
                           AirplaneCameraController& camera, const game::IGameplayTypeProvider& gameplay)
        : Extends(canvas),
          _host(host),
          _controls(controls),
          _helper(helper),
          _pause(pause),
          _camera(camera),
          _gameplay(gameplay) {}

    void Subscribe() override;
    void Unsubscribe() override;
    void Update(float deltaTime) override;

private:
    platform::Host& _host;
    UiControls& _controls;
    const IPlayerControlsHelper& _helper;
    const shell::MatchPause& _pause;
    AirplaneCameraController& _camera;
    const game::IGameplayTypeProvider& _gameplay;
    bool _isShown = false;
    core::Vector2 _look{0, -32}; // degrees to the right and up; at first, ahead and down at the map
};

} // namespace battle::royale
