/*
 * Keeps the HUD for capture points current. On each update with a view, the presenter refreshes
 * the clock and scores, then the sign of each goal on the board, then the local player's capture
 * bar. A captured point arrives separately as a signal, which fills the news text and starts its
 * timer; the update advances that timer and hides the news while the bar is up.
 */
#include "battle/modes/DominationPanel.h"

namespace battle {

using game::EPlayerTeam;

PointSign::PointSign(platform::Parent parent)
    : _background(AddImage(parent, Placement::Middle({52, HudStyle::GoalsHeight}), Sprite::Round(Style::Corner))),
      _progress(AddImage(_background, Placement::Bottom(6), Sprite::Round(3))),
      _letter(AddHudText(_background, Placement::Inside(0, 0, 0, 4), Style::Body)) {}

void PointSign::Show(const Goal& goal, const Color& owner, const Color& advancer) {
    _background.tint = Style::Faded(owner, 0.75f);
    _progress.tint = Style::Lighter(advancer, 0.35f);
    _progress.fill.amount = goal.progress;
    // The string ends at the first null character, so point B reads "B" normally and "B!" while
    // contested.
    const char words[] = {goal.letter, goal.isContested ? '!' : '\0', '\0'};
    _letter.Set(Plain(words));
}

PointSign& DominationGameInfoPanelView::Sign(size_t index) {
    // Asking for index 2 first creates three signs. Growing a deque at its end leaves references
    // to earlier signs valid.
    while (_signs.size() <= index) {
        _signs.emplace_back(points);
    }
    return _signs[index];
}

void DominationGameInfoPanelPresenter::Update(float deltaTime) {
    if (!view) {
        return;
    }
    view->SetTime(_matchStatus.WholeSecondsLeft());
    view->SetTeamScore(_matchStatus, _limit, _teams, _styles);
    ShowPoints();
    ShowProgress();
    view->newsShower.Update(deltaTime);
    // Must follow ShowProgress, which decides whether the bar is active; the news occupies the
    // same place on the panel.
    view->news.Object().SetActive(!view->progress.Object().IsSelfActive());
}

void DominationGameInfoPanelPresenter::OnCapturePointStateChanged(const match::CapturePointStateChangedSignal& signal) {
    const match::ObjectiveStatus* point = _matchStatus.FindObjective(signal.PointId);
    if (!view || !point || signal.Event != match::ECapturePointStateEvent::Captured) {
        return;
    }
    constexpr float ShowSeconds = 2;
    constexpr float FadeSeconds = 1;
    const bool isOurs = signal.Team == _teams.GetTeam();
    view->newsText.Set(
        {isOurs ? "Windows/Battle.PointTaken.Ours" : "Windows/Battle.PointTaken.Theirs", {{"letter", point->Letter}}});
    view->news.tint = Style::Faded(Style::Lighter(ColorOf(signal.Team), -0.35f), 0.75f);
    view->newsShower.Start(ShowSeconds, FadeSeconds);
}

void DominationGameInfoPanelPresenter::ShowPoints() {
    size_t index = 0;
    for (const Goal& goal : _goals.Goals()) {
        view->Sign(index++).Show(goal, ColorOf(goal.owner), ColorOf(goal.advancer));
    }
}

void DominationGameInfoPanelPresenter::ShowProgress() {
    const EPlayerTeam own = _teams.GetTeam();
    const Goal* taken = nullptr;
    for (const Goal& goal : _goals.Goals()) {
        // Without the check for None, a player who has no team would match a point that nobody is
        // taking. If several points match, the last one is shown.
        if (goal.isLocalPlayerThere && goal.taker == own && own != EPlayerTeam::None) {
            taken = &goal;
        }
    }
    const bool isTaking = taken && _matchStatus.State == match::EGameplayState::GameProcess;
    view->progress.Object().SetActive(isTaking);
    if (isTaking) {
        view->progress.tint = Style::Faded(Style::Lighter(ColorOf(taken->owner), -0.5f), 0.75f);
        view->progressHeader.Set({"Windows/Battle.Point", {{"letter", taken->letter}}});
        // The cast cuts off the fraction, so 0.996 shows as 99 and 100 appears only at full
        // progress.
        view->progressPercent.ShowPercent(static_cast<int32_t>(100 * taken->progress));
        view->progressFill.fill.amount = taken->progress;
        view->progressFill.tint = Style::Lighter(ColorOf(taken->advancer), 0.35f);
    }
}

} // namespace battle
