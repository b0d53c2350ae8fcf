/*
 * Keeps the chosen mode and starts matches with it, on this device or online. Choice reads the
 * online request if there is one and the stored settings otherwise, while Choose updates both.
 * Enter switches the scene or opens the search, which Update also does once a due request finds
 * the main window on top.
 */
#include "menu/online/MatchLauncher.h"

#include "menu/MainWindow.h"
#include "menu/online/SearchWindow.h"

namespace menu {

void OnlineMatchRequest::OnMatchBegun(const players::MatchInfo& match) {
    // A preference that isn't set fits any match, since `value_or` then compares the match with
    // itself. One that is set and differs keeps the request as it is.
    if (Request && (Request->GameMode == game::EGameMode::Unknown || Request->GameMode == match.GameMode) &&
        Request->GameSubMode.value_or(match.GameSubMode) == match.GameSubMode &&
        Request->Scene.value_or(match.Scene) == match.Scene) {
        ClearPreferences();
    }
}

MatchLauncher::MatchLauncher(OnlineMatchRequest* online, shell::WindowsController& windows,
                             game::IGameModeSwitcher& switcher, game::IGameModeSettingsStorage& choice,
                             const net::MatchSearch& search, platform::Host& host)
    : _online(online), _windows(windows), _switcher(switcher), _choice(choice) {
    search.Found.Subscribe(_lifetime, [&host] { host.Graphics().requestsAttention = true; });
}

std::optional<ChosenMode> MatchLauncher::Choice() const {
    if (!IsOnline()) {
        return ChosenMode{_choice.SelectedGameMode(), _choice.SelectedGameSubMode()};
    }
    const net::MatchRequest& request = *_online->Request;
    // No value means that any mode will do.
    return request.GameMode == game::EGameMode::Unknown
               ? std::nullopt
               : std::optional(ChosenMode{
                     request.GameMode,
                     request.GameSubMode.value_or(match::GameModeHelper::GetFirstSubMode(request.GameMode))});
}

void MatchLauncher::Choose(const ChosenMode& mode) {
    constexpr int32_t Player = -1; // passed as `ownerId` when the player makes the choice
    // Read before the request changes, because the comparison below needs the earlier mode.
    const std::optional<ChosenMode> before = Choice();
    _choice.SetGameMode(mode.Mode, mode.SubMode, Player);
    if (IsOnline()) {
        _online->ClearPreferences();
        // Choosing the requested mode a second time withdraws it, so any mode is searched for
        // again. Sub-modes aren't compared.
        _online->Request->GameMode = before && before->Mode == mode.Mode ? game::EGameMode::Unknown : mode.Mode;
    }
}

bool MatchLauncher::Enter() {
    if (IsOnline()) {
        Search();
        return false;
    }
    _switcher.SwitchForLocalRandomScene(_choice.SelectedGameMode());
    // False if the switch left the game in the menu.
    return _switcher.CurrentGameMode() != game::EGameMode::Menu2D;
}

void MatchLauncher::Update(float) {
    if (IsDue() && _windows.WindowIsOnTop<MainWindowPresenter>()) {
        Search();
    }
}

void MatchLauncher::Search() {
    _online->IsDue = false;
    _windows.Window<SearchWindowPresenter, net::MatchRequest>().Open(*_online->Request);
}

} // namespace menu
