#include "menu/PauseWindow.h"

#include "menu/SettingsWindow.h"

namespace menu {

using platform::Key;

void BattleWindowPresenter::Subscribe() {
    _host.Input().CaptureMouse(true);
    _input.SetActive(true);
    if (std::exchange(_isPaused, false)) {
        _bots.SetLocalIsEnabled(true);
        _timer.SetEnable(_wasTimerRunning);
    }
}

void BattleWindowPresenter::Unsubscribe() {
    Extends::Unsubscribe();
    _host.Input().CaptureMouse(false);
    _input.SetActive(false);
    if (_gameplay.GameplayType() == core::EGameplayType::Local && !std::exchange(_isPaused, true)) {
        _wasTimerRunning = _timer.IsEnabled();
        _bots.SetLocalIsEnabled(false);
        _timer.SetEnable(false);
    }
}

void BattleWindowPresenter::Update(float) {
    const platform::Input& input = _host.Input();
    const bool isWanted = input.WasPressed(Key::Escape) || input.WasPressed(Key::PadMenu) || !input.IsMouseCaptured();
    if (isWanted && _windows.WindowIsOnTop<BattleWindowPresenter>()) {
        _windows.Window<PauseWindowPresenter>().Open();
    }
}

void PauseWindowPresenter::Subscribe() {
    view.goOn.OnClick.Subscribe(subscribed, [this] { _windows.Back(); });
    view.settings.OnClick.Subscribe(subscribed, _windows.Window<SettingsWindowPresenter>().OpenDeferred());
    view.leave.OnClick.Subscribe(subscribed, [this] { _switcher.SwitchForLocalRandomScene(core::EGameMode::Menu2D); });
}

} // namespace menu
