#include "battle/hud/MatchPanel.h"

#include "core/text/Format.h"
#include "physics/PhysTransform.h"
#include "players/character/Character.h"

#include <cmath>
#include <limits>

namespace battle {

using match::EGameplayState;

namespace {

constexpr const char* Keys = "WASD walk   Space jump   Shift sprint   F jetpack   Right click aim   R reload   "
                             "1 2 weapons   E take   Q ability   G use   C strike   V view   Esc pause";
constexpr const char* WhatComesNext = "The next match begins in a moment   Esc pause";

std::string TaskOf(core::EGameMode mode, int32_t pointLimit) {
    switch (mode) {
    case core::EGameMode::Domination:
        return core::Format("Stand on the points to take them: each one you hold scores, {0} wins", pointLimit);
    case core::EGameMode::Gunfight:
        return "Be the last team alive: if you die, the match is lost";
    case core::EGameMode::SoloDeathmatch:
        return "Everybody is your enemy: who kills most wins";
    default:
        return "The team that kills most wins";
    }
}

const char* NameOf(match::ERoundResult result) {
    return result == match::ERoundResult::Win ? "Victory" : result == match::ERoundResult::Lose ? "Defeat" : "A draw";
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
    const char words[] = {goal.letter, goal.isContested ? '!' : '\0', '\0'};
    _letter.Set(words);
}

void MatchPanelPresenter::Update(float) {
    if (!view) {
        return;
    }
    ShowClock();
    ShowScore();
    ShowPoints();
    ShowTaking();
    Tell();
}

void MatchPanelPresenter::ShowClock() {
    // The flag has all the time in the world until somebody takes it.
    view->clock.Object().SetActive(_fsm.CurrentState() != EGameplayState::Custom1 ||
                                   FlagTaker() != core::EPlayerTeam::None);
    const int32_t left = std::max(_timer.IntegerTime(), 0);
    view->minutes.Show(left / 60);
    const char seconds[] = {':', static_cast<char>('0' + left % 60 / 10), static_cast<char>('0' + left % 10), '\0'};
    view->seconds.Set(seconds);
}

void MatchPanelPresenter::ShowScore() {
    const core::EPlayerTeam team = _teams.GetTeam();
    const core::EPlayerTeam enemies =
        team == core::EPlayerTeam::Alpha ? core::EPlayerTeam::Bravo : core::EPlayerTeam::Alpha;
    const auto own = _score.ScoreOf(team);
    view->ownGround.Object().SetActive(own.has_value());
    view->othersGround.Object().SetActive(own.has_value());
    if (own) {
        view->own.Show(*own);
        view->others.Show(_score.ScoreOf(enemies).value_or(0));
        view->ownGround.shades = Style::Faded(_styles.GetTeamColor(team), 0.8f);
        view->othersGround.shades = Style::Faded(_styles.GetTeamColor(enemies), 0.8f);
    } else {
        view->leaders.Set(_score.LeadersFor(_localPlayer.EntityId()));
    }
}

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
        return each.isLocalPlayerThere && each.taker == team && team != core::EPlayerTeam::None;
    });
    const bool isTaking = goal != goals.end() && _fsm.CurrentState() != EGameplayState::GameOver;
    view->taking.Object().SetActive(isTaking);
    if (isTaking) {
        view->takingWhat.Set(goal->kind == Goal::Kind::Flag ? "The flag" : std::string("Point ") + goal->letter);
        view->takingPercent.Show(static_cast<int32_t>(100 * goal->progress), " %");
        view->takingBar.fill.amount = goal->progress;
        view->takingBar.shades = Style::Lighter(ColorOf(goal->advancer), 0.35f);
    }
}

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

core::EPlayerTeam MatchPanelPresenter::FlagTaker() const {
    const auto flag = std::ranges::find(_goals.Goals(), Goal::Kind::Flag, &Goal::kind);
    return flag == _goals.Goals().end() ? core::EPlayerTeam::None : flag->taker;
}

const char* MatchPanelPresenter::TellOfFlag() const {
    const core::EPlayerTeam taker = FlagTaker();
    return view->taking.Object().IsSelfActive() ? "" // that says it already
           : taker == core::EPlayerTeam::None   ? "Take the flag!"
           : taker == _teams.GetTeam()          ? "Your team is taking the flag"
                                                : "They are taking the flag!";
}

void MatchPanelPresenter::Tell() {
    constexpr float ReadingSeconds = 8;
    constexpr float SafeDistance = 10; // metres from a bomb
    const float bomb = DistanceToBomb();
    const EGameplayState state = _fsm.CurrentState();
    const auto* self = _entities.TryGet<players::Character>(_localPlayer.EntityId());
    const bool hasJustBegun =
        state == EGameplayState::GameProcess && _timer.CurrentTime() > _common.MatchDuration() - ReadingSeconds;
    const bool isOver = state == EGameplayState::GameOver;
    view->headline.Set(isOver ? NameOf(_teams.GetRoundResult(_gameOver.GameOverInfo().WinnerTeam))
                       : state == EGameplayState::Custom1 ? TellOfFlag()
                       : bomb < SafeDistance              ? "Get away from the bomb!"
                                                          : "");
    view->keys.Set(isOver ? WhatComesNext : self && (hasJustBegun || IsDead(*self)) ? Keys : "");
    const auto* deeds = _entities.TryGet<match::StatisticsEntry>(_localPlayer.EntityId());
    if (isOver && deeds) {
        view->detail.Set(
            core::Format("Kills {0}   Assists {1}   Deaths {2}", deeds->Kills, deeds->Assists, deeds->Deaths));
    } else {
        if (hasJustBegun && _task.empty()) {
            _task = TaskOf(_common.CurrentGameMode(), _domination.ScoreLimit());
        }
        view->detail.Set(std::isfinite(bomb) ? "Bombs are about to go off, then a flag decides"
                         : hasJustBegun      ? std::string_view(_task)
                                             : "");
    }
}

} // namespace battle
