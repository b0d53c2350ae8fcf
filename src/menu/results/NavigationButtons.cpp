/*
 * Shows the two buttons at the end of a match and turns the first press into another match or a
 * return to the menu. Subscribe clears the press guard, chooses the caption and connects both
 * buttons to Click, which may put the rating pop-up in front of the chosen action. The action then
 * reports the press to analytics before it leaves or switches the scene.
 */
#include "menu/results/NavigationButtons.h"

namespace menu {

void CoreNavigationButtonsView::Hide() const {
    exit.Object().SetActive(false);
    playAgain.Object().SetActive(false);
}

core::Routine CoreNavigationButtonsView::Animate(float seconds) {
    exit.isSelectable = false; // so that pressing Enter early plays again instead of leaving
    co_await GrowIn(exit, seconds);
    co_await GrowIn(playAgain, seconds);
    exit.isSelectable = true;
}

void CoreNavigationButtonsPresenter::Subscribe(CoreNavigationButtonsView& buttons, const char* windowName,
                                               core::Lifetime& subscribed) {
    _isClicked = false;
    _notifications.Notify(buttons.exit, Badges::LoadoutButton);
    // If neither this match nor the next one is online, the button keeps the caption it was
    // created with.
    if (IsOnline()) {
        platform::SetCaption(buttons.playAgain, "Windows/Results.PlayTogether");
    } else if (_match.GameplayType == game::EGameplayType::Network) {
        // This match was online, but the next one is simulated on this device.
        platform::SetCaption(buttons.playAgain, "Windows/Results.PlayAlone");
    }
    Rectangle& window = buttons.window;
    buttons.playAgain.OnClick.Subscribe(
        subscribed, [this, &window, windowName] { Click(window, [this, windowName] { PlayAgain(windowName); }); });
    buttons.exit.OnClick.Subscribe(
        subscribed, [this, &window, windowName] { Click(window, [this, windowName] { GoHome(windowName); }); });
}

void CoreNavigationButtonsPresenter::Click(platform::Parent window, std::function<void()> action) {
    // The exchange returns the old value, so the first press passes and later presses of either
    // button stop here until Subscribe clears the flag.
    if (std::exchange(_isClicked, true)) {
        return;
    }
    const auto reason = ReasonToAsk();
    if (reason && _rateUs.NeedToOpen()) {
        // The action is handed to the pop-up instead of being run here.
        _rateUs.Open(window, *reason, std::move(action));
    } else {
        action();
    }
}

// A rank gain takes precedence over a place, and counts even after a defeat. Otherwise the player
// must have won and be first or second, so a win in third place gives no reason.
std::optional<EPositiveEventType> CoreNavigationButtonsPresenter::ReasonToAsk() const {
    const meta::BattleFinishModel* match = _finish.CurrentModel();
    if (!match) {
        return {};
    }
    if (match->GameResult.RankProgressed) {
        return EPositiveEventType::LevelUp;
    }
    const auto isOwn = [&](size_t index) {
        return index < match->BestPlayers.size() && match->BestPlayers[index].IsLocal;
    };
    if (!IsWin(match->GameResult.Result) || !(isOwn(0) || isOwn(1))) {
        return {};
    }
    return isOwn(0) ? EPositiveEventType::Place1 : EPositiveEventType::Place2;
}

reports::IAnalytics& CoreNavigationButtonsPresenter::Report(const char* windowName, const char* button) {
    return _analytics.Create("ui_button")
        .SetParameter("screen", windowName)
        .SetParameter("button", button)
        .RetrieveParameter("battle.Mode", "current_mode", false)
        .RetrieveParameter("battle.Result", "player_result", true);
}

void CoreNavigationButtonsPresenter::PlayAgain(const char* windowName) {
    Report(windowName, "retry").StoreValue("battle.From", "retry").Flush(true);
    if (IsOnline()) {
        _online->IsDue = true;
        return _exit.Exit(); // the menu then searches for a match
    }
    _switcher.SwitchForLocalRandomScene(_switcher.CurrentGameMode());
}

void CoreNavigationButtonsPresenter::GoHome(const char* windowName) {
    Report(windowName, "lobby").Flush(true);
    _exit.Exit();
}

} // namespace menu
