/*
 * Fills the result window from a finished battle and starts the next one. Open writes the outcome,
 * score, best players and earnings, and hides lines that have nothing to show. Subscribe connects
 * the buttons and a timer; the timer and the Next button both end in PlayOn, which asks for a
 * random scene in the current mode.
 */
#include "menu/ResultWindow.h"

#include "shell/language/TranslatorExtensions.h"

namespace menu {

static Words KeysOf(const meta::GameResultModel& result) {
    std::string text;
    for (const auto* keys : {&result.PickedUp, &result.BattleRewards}) {
        for (const meta::BattleReward& key : *keys) {
            // Three spaces separate the entries, with none before the first: "5 × A   2 × B".
            text += core::Format("{0}{1} × {2}", text.empty() ? "" : "   ", key.Amount,
                                 shell::TranslatorExtensions::GetCurrency(key.CurrencyType).ToText());
        }
    }
    return Plain(text);
}

void ResultWindowPresenter::Open(const meta::BattleFinishModel& model) {
    const meta::GameResultModel& result = model.GameResult;
    view.result.Set(IsWin(result.Result)    ? "Windows/Battle.Victory"
                    : IsLose(result.Result) ? "Windows/Battle.Defeat"
                                            : "Windows/Battle.Draw");
    view.score.Set(Plain(core::Format("{0} : {1}", model.BlueTeamScore, model.RedTeamScore)));
    // Goes by the lines, not the players: with two players the third line is hidden, and a fourth
    // player would be left out.
    for (size_t place = 0; place < view.places.size(); ++place) {
        Text& line = *view.places[place];
        line.Object().SetActive(place < model.BestPlayers.size());
        if (place < model.BestPlayers.size()) {
            const meta::BattleFinishPlayerData& player = model.BestPlayers[place];
            line.Set({"Windows/Result.Place",
                      {{"place", place + 1}, {"name", player.Profile.Nickname}, {"score", player.Score}}});
            line.color = player.IsMVP ? Style::Accent : Style::Ink;
        }
    }
    view.earned.Set({"Windows/Result.Earned", {{"experience", result.TotalExp()}, {"cores", result.Cores}}});
    const Words keys = KeysOf(result);
    view.keys.Object().SetActive(!keys.IsEmpty());
    view.keys.Set(keys);
    view.level.Object().SetActive(result.RankProgressed);
    view.level.Set("Windows/Result.Level");
}

void ResultWindowPresenter::Subscribe() {
    constexpr float ReadingSeconds = 5;
    view.settings.OnClick.Subscribe(subscribed, _windows.Window<shell::IMatchMenu>().OpenDeferred());
    view.next.OnClick.Subscribe(subscribed, [this] { PlayOn(); });
    // Bound to `subscribed` like the click handlers, so the countdown ends with the subscription.
    _scheduler.After(subscribed, ReadingSeconds, [this] { PlayOn(); });
}

void ResultWindowPresenter::PlayOn() {
    _switcher.SwitchForLocalRandomScene(_switcher.CurrentGameMode());
}

} // namespace menu
