#pragma once

#include "battle/cameras/DeathCameras.h"
#include "battle/hud/HudStyle.h"
#include "battle/input/Controls.h"
#include "core/mediation/Updatables.h"
#include "platform/host/Host.h"
#include "players/registry/PlayerInfo.h"
#include "shell/connection/ConnectionScreens.h"
#include "shell/windows/WindowsController.h"

namespace battle {

class SettingsButtonPanelView final : public shell::APanelView {
public:
    using APanelView::APanelView;

    platform::Button& settingsButton = AddButton(panel, HudStyle::MenuButton, "", "menu");
};

/// Opens the match menu with a touch button, Escape, or a gamepad's menu button. Also opens it when another program
/// takes the mouse.
class SettingsButtonsPanelPresenter final
    : public core::Extends<AHudPanelPresenter<SettingsButtonPanelView, EPanelType::SettingsPanel>,
                           core::IAlwaysUpdatable> {
public:
    SettingsButtonsPanelPresenter(shell::CanvasProvider& canvas, platform::Host& host,
                                  shell::WindowsController& windows, const IRespawnCameraController& respawnCamera,
                                  UiControls& controls, const players::MatchInfo& match,
                                  const shell::IDisconnectedScreenPresenter* disconnected)
        : Extends(canvas),
          _host(host),
          _windows(windows),
          _respawnCamera(respawnCamera),
          _controls(controls),
          _match(match),
          _disconnected(disconnected) {}

    void Subscribe() override;
    void Update(float deltaTime) override;

private:
    void OnSettingsPressed();

    platform::Host& _host;
    shell::WindowsController& _windows;
    const IRespawnCameraController& _respawnCamera;
    UiControls& _controls;
    const players::MatchInfo& _match;
    const shell::IDisconnectedScreenPresenter* _disconnected; // null if the program has no such screen
    bool _isOpenPending = false; // whether the menu will open once the death animation has ended
};

} // namespace battle
