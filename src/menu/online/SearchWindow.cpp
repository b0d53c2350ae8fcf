#include "menu/online/SearchWindow.h"

#include "core/text/StringExtensions.h"
#include "match/GameModeHelper.h"
#include "shell/language/TranslatorExtensions.h"

namespace menu {

void SearchWindowPresenter::Subscribe() {
    view.cancel.OnClick.Subscribe(subscribed, [this] {
        _search.Stop();
        _windows.Back();
    });
    view.joinOthers.OnClick.Subscribe(subscribed, [this] { JoinOthers(); });
    view.retry.OnClick.Subscribe(subscribed, [this] {
        HideFailure();
        Search();
    });
    _search.Failed.Subscribe(subscribed, [this](const net::SearchFailure& failure) { ShowFailure(failure); });
    view.noArmor.Object().SetActive(!_loadout.Get().Armor.IsNull());
    HideFailure();
    Search();
}

void SearchWindowPresenter::JoinOthers() {
    _online.ClearPreferences();
    _request = *_online.Request;
    _search.ClearPreferences();
}

void SearchWindowPresenter::HideFailure() {
    view.retry.Object().SetActive(false);
    view.caption.Set("Windows/Search");
}

void SearchWindowPresenter::Search() {
    _watching.End();
    _search.Start(_request);
    if (_search.IsSearching()) { // otherwise the failure is already visible
        ShowProgress();
    }
}

void SearchWindowPresenter::ShowProgress() {
    constexpr float Often = 0.25f; // seconds between updates
    _scheduler.After(_watching, Often, [this] { ShowProgress(); });
    if (_search.QueueStatus() || _search.HasFound()) {
        HideFailure();
    } else if (view.retry.Object().IsSelfActive()) {
        return; // keep the failure visible until a server answers
    }
    ShowMatch();
    ShowOthers();
    if (const auto* status = _search.QueueStatus()) {
        ShowQueueStatus(*status);
    } else {
        view.message.Set(_search.IsMatchSilent() ? "Windows/Search.Silent"
                         : _search.HasFound()    ? "Windows/Search.Found"
                                                 : "Windows/Search.Calling");
    }
}

void SearchWindowPresenter::ShowMatch() {
    const auto [mode, subMode] = _search.Expected();
    const bool isKnown = match::GameModeHelper::CanBePlayed(mode); // otherwise the search may find any match
    view.match.Object().SetActive(isKnown);
    if (isKnown) {
        const LocalisedText name = shell::TranslatorExtensions::GetMatchName(mode, subMode);
        const bool isOpen =
            // The player accepts any match, so its mode may change if other players choose a different one.
            _request.GameMode == game::EGameMode::Unknown && !_search.HasFound();
        view.match.Set(isOpen ? LocalisedText("Windows/Search.Unless", {{"match", name}}) : name);
    }
}

void SearchWindowPresenter::ShowOthers() {
    const net::OthersDtoS2C* others = _search.Others();
    const bool hasOthers = others && others->Names;
    view.others.Object().SetActive(hasOthers);
    view.joinOthers.Object().SetActive(hasOthers && others->Match);
    if (!hasOthers) {
        return;
    }
    const std::string names = core::Join(*others->Names, ", ");
    if (!others->Match) {
        return view.others.Set(LocalisedText("Windows/Search.Company", {{"names", names}}));
    }
    const auto mode = static_cast<game::EGameMode>(others->Match->RoomMode);
    const auto subMode = static_cast<game::EGameSubMode>(others->Match->SubMode);
    view.others.Set(
        LocalisedText("Windows/Search.Others",
                      {{"match", shell::TranslatorExtensions::GetMatchName(mode, subMode)}, {"names", names}}));
}

void SearchWindowPresenter::ShowQueueStatus(const net::MatchMakingPlayerInfoDtoS2C& status) {
    constexpr int32_t Soon = 5; // the last seconds before the match are counted down with sounds
    view.message.Set(LocalisedText(status.TimeToStart == status.IsFull      ? "Windows/Search.Full"
                                   : status.TimeToStart == status.HasNoPort ? "Windows/Search.NoPort"
                                                                            : "Windows/Search.Place",
                                   {{"place", status.PlaceInQueue}, {"seconds", status.TimeToStart}}));
    const bool isSoon = status.TimeToStart > 0 && status.TimeToStart <= Soon; // IsFull and HasNoPort aren't above 0
    if (std::exchange(_secondsLeft, status.TimeToStart) != status.TimeToStart && isSoon) {
        _sounds.Play(shell::EUiAudioClipKind::StartMatchCountdown);
    }
}

/// Tells the player what a failure means and what to do about it, without the technical reason.
void SearchWindowPresenter::ShowFailure(const net::SearchFailure& failure) {
    using enum net::MorvanthNetworkErrors;
    const bool isConnectionError = failure.Kind == ConnectionError;
    _watching.End();
    ShowOthers();
    view.caption.Set(isConnectionError ? "Windows/Disconnected" : "Windows/Search.Failed");
    view.message.Set(LocalisedText(isConnectionError && failure.MatchPort != 0 ? "Windows/Search.NoWayIn"
                                   : isConnectionError                         ? "Windows/Search.NoAnswer"
                                   : failure.Kind == InvalidProtocolError      ? "Windows/Search.OtherVersion"
                                                                               : "Windows/Search.NoMatch",
                                   {{"server", _request.Address}, {"port", core::Plain(failure.MatchPort)}}));
    view.retry.Object().SetActive(true);
    // If there is a port, the server has already started a match. Don't repeat the search automatically, because each
    // repetition would start another one.
    if (failure.MatchPort == 0) {
        constexpr float Soon = 3; // seconds until the search is repeated
        _scheduler.After(_watching, Soon, [this] { Search(); });
    }
}

} // namespace menu
