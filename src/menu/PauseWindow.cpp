#include "menu/PauseWindow.h"

#include "menu/SettingsWindow.h"

namespace menu {

void PauseWindowPresenter::Subscribe() {
    view.goOn.OnClick.Subscribe(subscribed, [this] { _windows.Back(); });
    view.settings.OnClick.Subscribe(subscribed, _windows.Window<SettingsWindowPresenter>().OpenDeferred());
    view.leave.OnClick.Subscribe(subscribed, [this] { _switcher.SwitchForLocalRandomScene(core::EGameMode::Menu2D); });
}

} // namespace menu
