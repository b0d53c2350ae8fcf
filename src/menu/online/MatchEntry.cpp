/*
 * Starts a match in the chosen mode, either by switching the scene on this device or by opening
 * the search window with the stored wish.
 */
#include "menu/online/MatchEntry.h"

#include "menu/MainWindow.h"
#include "menu/online/SearchWindow.h"

namespace menu {

bool MatchEntry::Enter() {
    if (IsWithOthers()) {
        _online->Want(_choice.SelectedGameMode(), _choice.SelectedGameSubMode());
        Search();
        return false;
    }
    _switcher.SwitchForLocalRandomScene(_choice.SelectedGameMode());
    return _switcher.CurrentGameMode() != game::EGameMode::Menu2D;
}

void MatchEntry::Update(float) {
    if (IsDue() && _windows.WindowIsOnTop<MainWindowPresenter>()) {
        Search();
    }
}

void MatchEntry::Search() {
    // Cleared so that Update doesn't search again until Want sets it.
    _online->IsDue = false;
    _windows.Window<SearchWindowPresenter, net::MatchWish>().Open(*_online->Wish);
}

} // namespace menu
