/*
 * Connects the buttons of the pause window: one goes back to the match, one opens the settings and
 * one leaves for the menu.
 */
#include "menu/PauseWindow.h"

#include "menu/SettingsWindow.h"

namespace menu {

Text& PauseWindowView::AddKeys(Rectangle& window) {
    Text& keys = AddText(window, Placement::Bottom(56, 40, 24), "Windows/Battle.Keys",
                         TextOf(Style::Small, platform::Align::Middle), Style::FaintInk);
    keys.style.wraps = true;
    return keys;
}

void PauseWindowPresenter::Subscribe() {
    view.goOn.OnClick.Subscribe(subscribed, [this] { _windows.Back(); });
    view.settings.OnClick.Subscribe(subscribed, _windows.Window<SettingsWindowPresenter>().OpenDeferred());
    // Leaving switches to the `Menu2D` scene directly, without closing this window first.
    view.leave.OnClick.Subscribe(subscribed, [this] { _switcher.SwitchForLocalRandomScene(core::EGameMode::Menu2D); });
}

} // namespace menu
