#include "battle/hud/panels/SettingsButton.h"

#include "battle/hud/MainWindow.h"
#include "shell/settings/Keys.h"

namespace battle {

void SettingsButtonsPanelPresenter::Subscribe() {
    const bool hasMap = _match.GameMode != game::EGameMode::Tutorial;
    view->settingsButton.Area().placement = hasMap ? HudStyle::MenuButton : HudStyle::MenuButtonWithoutMap;
    view->settingsButton.OnClick.Subscribe(subscribed, [this] { OnSettingsPressed(); });
}

void SettingsButtonsPanelPresenter::Update(float) {
    const platform::Input& input = _host.Input();
    if (view) {
        view->settingsButton.Object().SetActive(input.Device() == platform::InputDevice::Touch);
    }
    const bool isWanted = _isOpenPending || WasPressed(input, shell::KeyAction::Pause) || !input.IsMouseCaptured();
    // The disconnection screen also releases the mouse, but that must not open the match menu.
    const bool isCovered = _disconnected && _disconnected->IsShown();
    if (isWanted && !isCovered && _windows.WindowIsOnTop<MainWindowPresenter>()) {
        OnSettingsPressed();
    }
}

void SettingsButtonsPanelPresenter::OnSettingsPressed() {
    _isOpenPending = _respawnCamera.AnimationIsInProgress();
    if (!_isOpenPending) {
        _controls.OpenSettings();
        _windows.Window<shell::IMatchMenu>().Open();
    }
}

} // namespace battle
