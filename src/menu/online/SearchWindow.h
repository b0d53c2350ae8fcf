#pragma once

#include "menu/Widgets.h"
#include "menu/online/MatchLauncher.h"
#include "meta/loadout/LoadoutSettings.h"
#include "shell/windows/WindowBases.h"

namespace menu {

class SearchWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    Stack& card = AddCard(window, CardWidth::Wide, false);
    Text& caption = AddLabel(card, "Windows/Search", TextOf(Style::Heading));
    Text& match =
        AddLabel(card, "", {.font = &platform::Font::Bold(), .size = Style::Body, .wraps = true}, Style::Accent);
    Text& message = AddLabel(card, "", {.size = Style::Body, .wraps = true});
    /// The names of the players in the same queue. If there are none, the names of players who have chosen another
    /// mode.
    Text& others = AddLabel(card, "", {.size = Style::Body, .wraps = true}, Style::Accent);
    Text& noArmor =
        AddLabel(card, "Windows/Search.NoArmor", {.size = Style::Body, .wraps = true}, Style::FaintTextColor);
    Stack& buttons = AddButtonRow(card);
    Button& cancel = AsBackButton(AddRowButton(buttons, "Windows/Cancel"));
    Button& joinOthers = AddRowButton(buttons, "Windows/Search.GoAlong", "people", ButtonKind::Main);
    Button& retry = AddRowButton(buttons, "Windows/Disconnected.Retry", "undo", ButtonKind::Main);
};

/// The window shown from the start of a search until the match has loaded. It is opened with the player's preferences.
/// After a failure, the search is repeated until the window closes, unless the server has already started a match.
class SearchWindowPresenter final
    : public core::Extends<shell::AWindowPresenter<SearchWindowView>, shell::IOpen<net::MatchRequest>, shell::IPopUp> {
public:
    SearchWindowPresenter(shell::CanvasProvider& canvas, shell::WindowsController& windows, OnlineMatchRequest& online,
                          net::MatchSearch& search, const meta::ILoadoutSettingsProvider& loadout,
                          core::Scheduler& scheduler, shell::IUiSoundController& sounds)
        : Extends(canvas),
          _windows(windows),
          _online(online),
          _search(search),
          _loadout(loadout),
          _scheduler(scheduler),
          _sounds(sounds) {}

    void Open(const net::MatchRequest& request) override { _request = request; }
    void Subscribe() override;
    void Unsubscribe() override {
        _watching.End();
        Extends::Unsubscribe();
    }

private:
    /// Accepts any match from now on, even if the search is repeated.
    void JoinOthers();
    void Search();
    void HideFailure();
    void ShowProgress();
    void ShowMatch();
    void ShowQueueStatus(const net::MatchMakingPlayerInfoDtoS2C& status);
    void ShowOthers();
    void ShowFailure(const net::SearchFailure& failure);

    shell::WindowsController& _windows;
    OnlineMatchRequest& _online;
    net::MatchSearch& _search;
    const meta::ILoadoutSettingsProvider& _loadout;
    core::Scheduler& _scheduler;
    shell::IUiSoundController& _sounds;
    net::MatchRequest _request;
    int32_t _secondsLeft = 0; // last displayed value
    core::Lifetime _watching; // for progress updates and repeated searches
};

} // namespace menu
