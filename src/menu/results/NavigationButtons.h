#pragma once

#include "game/modes/GameModeEvents.h"
#include "menu/badges/Notifications.h"
#include "menu/online/MatchLauncher.h"
#include "menu/results/RateUs.h"
#include "menu/results/ResultWidgets.h"
#include "shell/scenes/GameModeExitMediator.h"
#include "shell/windows/WindowsController.h"

namespace menu {

/// The buttons at the end of the results: play again, or return to the menu.
class CoreNavigationButtonsView final {
public:
    explicit CoreNavigationButtonsView(Rectangle& area) : window(area) { Hide(); }

    void Hide() const;
    /// Shows the buttons one after the other.
    core::Routine Animate(float seconds);

    Rectangle& window;
    Button& exit = AsBackButton(
        AddButton(window, Placement::At({0.5f, 0}, {360, 64}, {-190, ResultMargin}), "Windows/Results.Home", "home"));
    Button& playAgain = AddButton(window, Placement::At({0.5f, 0}, {360, 64}, {190, ResultMargin}),
                                  "Windows/Results.PlayAgain", "play", ButtonKind::Main);
};

class INavigationButtonsPresenter {
public:
    virtual ~INavigationButtonsPresenter() = default;
    /// Handles both buttons. Only the first press counts.
    virtual void Subscribe(CoreNavigationButtonsView& buttons, const char* windowName, core::Lifetime& subscribed) = 0;
};

/// Handles the buttons after a match. After a good result, the player may first be asked to rate the game.
class CoreNavigationButtonsPresenter final : public core::Implements<INavigationButtonsPresenter> {
public:
    CoreNavigationButtonsPresenter(reports::IAnalytics& analytics, game::IGameModeSwitcher& switcher,
                                   shell::IGameModeExitMediator& exit, RateUsPopUpPresenter& rateUs,
                                   const meta::IBattleFinishDataBuilder& finish, INotificationSystem& notifications,
                                   const players::MatchInfo& match, OnlineMatchRequest* online)
        : _analytics(analytics),
          _switcher(switcher),
          _exit(exit),
          _rateUs(rateUs),
          _finish(finish),
          _notifications(notifications),
          _match(match),
          _online(online) {}

    void Subscribe(CoreNavigationButtonsView& buttons, const char* windowName, core::Lifetime& subscribed) override;

private:
    bool IsOnline() const { return _online && _online->Request; }
    std::optional<EPositiveEventType> ReasonToAsk() const;
    void Click(platform::Parent window, std::function<void()> action);
    void PlayAgain(const char* windowName);
    void GoHome(const char* windowName);
    /// Creates an analytics event for a press. The caller must send it.
    reports::IAnalytics& Report(const char* windowName, const char* button);

    reports::IAnalytics& _analytics;
    game::IGameModeSwitcher& _switcher;
    shell::IGameModeExitMediator& _exit;
    RateUsPopUpPresenter& _rateUs;
    const meta::IBattleFinishDataBuilder& _finish;
    INotificationSystem& _notifications;
    const players::MatchInfo& _match;
    OnlineMatchRequest* _online; // null if online matches aren't available
    bool _isClicked = false;
};

/// Handles the buttons of a result window that was opened from the menu. Both buttons return to the previous window.
class MenuNavigationButtonsPresenter final : public core::Implements<INavigationButtonsPresenter> {
public:
    explicit MenuNavigationButtonsPresenter(shell::WindowsController& windows) : _windows(windows) {}

    void Subscribe(CoreNavigationButtonsView& buttons, const char*, core::Lifetime& subscribed) override {
        for (Button* button : {&buttons.exit, &buttons.playAgain}) {
            button->OnClick.Subscribe(subscribed, [this] { _windows.Back(); });
        }
    }

private:
    shell::WindowsController& _windows;
};

} // namespace menu
