/*
 * Redraws the match's clock, score, points and messages on every update, reading goals, timer,
 * score and state afresh instead of waiting for events. Each step writes straight into the view.
 * The steps share one piece of state: whether the box for taking a goal is visible, which one step
 * sets and the messages then read.
 */
#include "battle/hud/MatchPanel.h"

#include "core/text/Format.h"
#include "physics/PhysTransform.h"
#include "players/character/Character.h"

#include <cmath>
#include <limits>

namespace battle {

using match::EGameplayState;

namespace {

// The mode is written into the middle of the text's key, so each mode needs a text of its own; the
// limit fills in its "points".
Words TaskOf(core::EGameMode mode, int32_t pointLimit) {
    return Words(core::Format("GameMode.{0}.Task", mode), {{"points", pointLimit}});
}

} // namespace

PointSign::PointSign(platform::Parent parent)
    : _ground(AddImage(parent, Placement::Middle({52, 36}), Sprite::Round(Style::Corner))),
      _progress(AddImage(_ground, Placement::Bottom(6), Sprite::Round(3))),
      _letter(AddReadOut(_ground, Placement::Inside(0, 0, 0, 4), Style::Body)) {}

void PointSign::Show(const Goal& goal, const Color& owner, const Color& advancer) {
    _ground.shades = Style::Faded(owner, 0.75f);
    _progress.shades = Style::Lighter(advancer, 0.35f);
    _progress.fill.amount = goal.progress;
    // Without a contest the second character already ends the string: "A" for a quiet point, "A!"
    // for a contested one.
    const char words[] = {goal.letter, goal.isContested ? '!' : '\0', '\0'};
    _letter.Set(Plain(words));
}

void MatchPanelPresenter::Update(float) {
    // Updates can arrive while the panel has no view to write to.
    if (!view) {
        return;
    }
    ShowClock();
    ShowScore();
    ShowPoints();
    // Has to run before Tell, because TellOfFlag checks whether this box is visible and would
    // otherwise go by the previous update.
    ShowTaking();
    Tell();
}

void MatchPanelPresenter::ShowClock() {
    // The flag has all the time in the world until somebody takes it.
    view->clock.Object().SetActive(_fsm.CurrentState() != EGameplayState::Custom1 ||
                                   FlagTaker() != core::EPlayerTeam::None);
    // Held at zero, since a negative rest would turn the digits below into other characters.
    const int32_t left = std::max(_timer.IntegerTime(), 0);
    view->minutes.Show(left / 60);
    // With 125 seconds left, the minutes are 2 and this is ":05": 125 % 60 is 5, which gives the
    // digits 0 and 5. The last digit needs no % 60, because 60 is a multiple of 10.
    const char seconds[] = {':', static_cast<char>('0' + left % 60 / 10), static_cast<char>('0' + left % 10), '\0'};
    view->seconds.Set(Plain(seconds));
}

void MatchPanelPresenter::ShowScore() {
    const core::EPlayerTeam team = _teams.GetTeam();
    const core::EPlayerTeam enemies =
        team == core::EPlayerTeam::Alpha ? core::EPlayerTeam::Bravo : core::EPlayerTeam::Alpha;
    // Whether the player's team has a score decides the display: two team scores with one, a line
    // of leaders without.
    const auto own = _score.ScoreOf(team);
    view->ownGround.Object().SetActive(own.has_value());
    view->othersGround.Object().SetActive(own.has_value());
    if (own) {
        view->own.Show(*own);
        view->others.Show(_score.ScoreOf(enemies).value_or(0));
        view->ownGround.shades = Style::Faded(_styles.GetTeamColor(team), 0.8f);
        view->othersGround.shades = Style::Faded(_styles.GetTeamColor(enemies), 0.8f);
    } else {
        view->leaders.Set(Plain(_score.LeadersFor(_localPlayer.EntityId(), Words("Windows/Battle.You").ToText())));
    }
}

// Other kinds of goals take no sign, and points beyond the last sign are left out. With a flag and
// three points, signs 0 to 2 are filled and 3 and 4 are hidden.
void MatchPanelPresenter::ShowPoints() {
    size_t shown = 0;
    for (const Goal& goal : _goals.Goals()) {
        if (goal.kind == Goal::Kind::Point && shown < view->pointSigns.size()) {
            view->pointSigns[shown++].Show(goal, ColorOf(goal.owner), ColorOf(goal.advancer));
        }
    }
    for (size_t i = 0; i < view->pointSigns.size(); ++i) {
        view->pointSigns[i].SetActive(i < shown);
    }
}

Color MatchPanelPresenter::ColorOf(core::EPlayerTeam team) const {
    return _styles.GetOwnerColor(team, Style::Raised);
}

void MatchPanelPresenter::ShowTaking() {
    const auto& goals = _goals.Goals();
    const auto goal = std::ranges::find_if(goals, [team = _teams.GetTeam()](const Goal& each) {
        // The check for None matters: a goal nobody takes would otherwise match a player without a
        // team.
        return each.isLocalPlayerThere && each.taker == team && team != core::EPlayerTeam::None;
    });
    const bool isTaking = goal != goals.end() && _fsm.CurrentState() != EGameplayState::GameOver;
    view->taking.Object().SetActive(isTaking);
    if (isTaking) {
        view->takingWhat.Set(goal->kind == Goal::Kind::Flag
                                 ? Words("Windows/Battle.Flag")
                                 : Words("Windows/Battle.Point", {{"letter", goal->letter}}));
        // Cut off, not rounded: 0.996 shows as 99 %, so 100 % doesn't appear early.
        view->takingPercent.Show(static_cast<int32_t>(100 * goal->progress), " %");
        view->takingBar.fill.amount = goal->progress;
        view->takingBar.shades = Style::Lighter(ColorOf(goal->advancer), 0.35f);
    }
}

// Also infinite while the player has no transform, so callers need only one check for "no bomb to
// speak of".
float MatchPanelPresenter::DistanceToBomb() const {
    const auto* self = _entities.TryGet<physics::PhysTransform>(_localPlayer.EntityId());
    float nearest = std::numeric_limits<float>::infinity();
    for (const Goal& goal : _goals.Goals()) {
        if (self && goal.kind == Goal::Kind::Bomb) {
            nearest = std::min(nearest, self->Position().distance(goal.place));
        }
    }
    return nearest;
}

// None means either that there is no flag or that nobody is taking it. Only the first flag counts.
core::EPlayerTeam MatchPanelPresenter::FlagTaker() const {
    const auto flag = std::ranges::find(_goals.Goals(), Goal::Kind::Flag, &Goal::kind);
    return flag == _goals.Goals().end() ? core::EPlayerTeam::None : flag->taker;
}

const char* MatchPanelPresenter::TellOfFlag() const {
    const core::EPlayerTeam taker = FlagTaker();
    // None is tested before the player's team, so that a player without a team isn't told that the
    // flag is theirs.
    return view->taking.Object().IsSelfActive() ? "" // that says it already
           : taker == core::EPlayerTeam::None   ? "Windows/Battle.Flag.Free"
           : taker == _teams.GetTeam()          ? "Windows/Battle.Flag.Ours"
                                                : "Windows/Battle.Flag.Theirs";
}

void MatchPanelPresenter::Tell() {
    constexpr float ReadingSeconds = 8;
    constexpr float SafeDistance = 10; // metres from a bomb
    const float bomb = DistanceToBomb();
    const EGameplayState state = _fsm.CurrentState();
    const auto* self = _entities.TryGet<players::Character>(_localPlayer.EntityId());
    // The timer counts down: in a match of 300 seconds, this holds while more than 292 are left.
    const bool hasJustBegun =
        state == EGameplayState::GameProcess && _timer.CurrentTime() > _common.MatchDuration() - ReadingSeconds;
    const bool isOver = state == EGameplayState::GameOver;
    // The first case that applies wins, so the flag hides a nearby bomb. Without a bomb the
    // distance is infinite, which is never below the limit.
    view->headline.Set(isOver                             ? "" // the result says it
                       : state == EGameplayState::Custom1 ? TellOfFlag()
                       : bomb < SafeDistance              ? "Windows/Battle.Bomb"
                                                          : "");
    view->keys.Set(isOver                                    ? "Windows/Battle.Next"
                   : self && (hasJustBegun || IsDead(*self)) ? "Windows/Battle.Keys"
                                                             : "");
    const auto* deeds = _entities.TryGet<match::StatisticsEntry>(_localPlayer.EntityId());
    if (isOver && deeds) {
        view->detail.Set({"Windows/Battle.Deeds",
                          {{"kills", deeds->Kills}, {"assists", deeds->Assists}, {"deaths", deeds->Deaths}}});
    } else {
        // Made once and then kept, because this code runs on every update.
        if (hasJustBegun && _task.IsEmpty()) {
            _task = TaskOf(_common.CurrentGameMode(), _domination.ScoreLimit());
        }
        // A bomb at any distance replaces the task here, while the headline waits until it is
        // close: at 40 metres only this line speaks of it.
        view->detail.Set(std::isfinite(bomb) ? "Windows/Battle.Bombs" : hasJustBegun ? _task : "");
    }
}

} // namespace battle
