/*
 * Ties the match to its window: subscribing captures the mouse, lifts the menu's pause and has the
 * current phase request its panels again; unsubscribing releases the mouse and pauses once more.
 */
#include "battle/hud/MainWindow.h"

namespace battle {

Rectangle& MainWindowView::AddNoConnection(Rectangle& window) {
    constexpr platform::Vector2 Size{470, 60};
    constexpr float Top = 150;
    Rectangle& sign = AddPanel(window, Placement::At({0.5f, 1}, Size, {0, -Top}));
    AddImage(sign, Placement::Left(6), Sprite::Plain(), Style::Bad);
    AddText(sign, Placement::Fill(), "Windows/Battle.NoConnection", TextOf(Style::Body, Align::Middle));
    sign.Object().SetActive(false);
    return sign;
}

void MainWindowPresenter::Subscribe() {
    _host.Input().CaptureMouse(true);
    _pause.Set(shell::EMatchPause::Menu, false);
    // Until a first phase has been entered, PanelsFsm requests nothing here.
    _phases.EnterCurrentState();
}

void MainWindowPresenter::Unsubscribe() {
    Extends::Unsubscribe();
    _host.Input().CaptureMouse(false);
    _pause.Set(shell::EMatchPause::Menu, true);
}

} // namespace battle
