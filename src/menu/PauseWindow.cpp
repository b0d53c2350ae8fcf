#include "menu/PauseWindow.h"

#include "menu/SettingsWindow.h"

namespace menu {

using platform::Key;

Rectangle& BattleWindowView::AddNoConnection(Rectangle& window) {
    constexpr platform::Vector2 Size{470, 60};
    constexpr float Top = 150;
    Rectangle& sign = AddPanel(window, Placement::At({0.5f, 1}, Size, {0, -Top}));
    AddImage(sign, Placement::Left(6), platform::Sprite::Plain(), Style::Bad);
    AddText(sign, Placement::Fill(), "Windows/Battle.NoConnection", TextOf(Style::Body, platform::Align::Middle));
    sign.Object().SetActive(false);
    return sign;
}

void BattleWindowPresenter::Subscribe() {
    _host.Input().CaptureMouse(true);
    _pause.Set(shell::EMatchPause::Menu, false);
}

void BattleWindowPresenter::Unsubscribe() {
    Extends::Unsubscribe();
    _host.Input().CaptureMouse(false);
    _pause.Set(shell::EMatchPause::Menu, true);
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
