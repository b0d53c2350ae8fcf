#include "battle/hud/MatchPanel.h"

#include "core/text/Format.h"
#include "players/character/Character.h"

namespace battle {

using match::EGameplayState;

namespace {

constexpr const char* Keys = "WASD walk   Space jump   Shift sprint   F jetpack   Right click aim   R reload   "
                             "1 2 weapons   E take   Q ability   G use   C strike   V view   Esc pause";

const char* GoalOf(core::EGameMode mode) {
    switch (mode) {
    case core::EGameMode::Domination:
        return "Stand on the points to take them: each one you hold scores";
    case core::EGameMode::Gunfight:
        return "One life each: be the last team alive";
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

void PointSign::Show(const match::CapturePoint& point, float progress, const Color& owner, const Color& taker) {
    _ground.shades = Style::Faded(owner, 0.75f);
    _progress.shades = Style::Lighter(taker, 0.35f);
    _progress.fill.amount = std::clamp(progress, 0.0f, 1.0f);
    const char words[] = {point.Name, IsContested(point) ? '!' : '\0', '\0'};
    _letter.Set(words);
}

void MatchPanelPresenter::Update(float) {
    if (!view) {
        return;
    }
    ShowClock();
    ShowScore();
    ShowPoints();
    Tell();
}

void MatchPanelPresenter::ShowClock() {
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
    const float seconds = std::max(_domination.CapturePointDuration(), 0.01f);
    size_t shown = 0;
    for (const match::CapturePoint& point : _entities.Values<match::CapturePoint>()) {
        if (shown < view->pointSigns.size()) {
            const auto colorOf = [&](core::EPlayerTeam team) {
                return team == core::EPlayerTeam::None ? Style::Raised : _styles.GetTeamColor(team);
            };
            PointSign& sign = view->pointSigns[shown++];
            sign.Show(point, point.CaptureTimer / seconds, colorOf(point.CurrentTeam), colorOf(point.TimerTeam));
        }
    }
    for (size_t i = 0; i < view->pointSigns.size(); ++i) {
        view->pointSigns[i].SetActive(i < shown);
    }
}

void MatchPanelPresenter::Tell() {
    constexpr float ReadingSeconds = 8;
    const EGameplayState state = _fsm.CurrentState();
    const auto* self = _entities.TryGet<players::Character>(_localPlayer.EntityId());
    const bool hasJustBegun =
        state == EGameplayState::GameProcess && _timer.CurrentTime() > _common.MatchDuration() - ReadingSeconds;
    const bool isOver = state == EGameplayState::GameOver;
    view->headline.Set(isOver ? NameOf(_teams.GetRoundResult(_gameOver.GameOverInfo().WinnerTeam))
                       : state == EGameplayState::Custom1 ? "Hold the flag!"
                                                          : "");
    view->detail.Set(isOver         ? "The next match begins in a moment"
                     : hasJustBegun ? GoalOf(_common.CurrentGameMode())
                                    : "");
    view->keys.Set(!isOver && self && (hasJustBegun || IsDead(*self)) ? Keys : "");
}

} // namespace battle
