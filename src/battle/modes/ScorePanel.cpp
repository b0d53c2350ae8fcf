/*
 * Draws the clock, the final countdown and the two score bars, and feeds them for deathmatches
 * with and without teams. The presenters push the current values on every update, so the widgets
 * themselves remember what they last showed and skip work when nothing changed. Scores pass
 * through SetTeamScore, which settles the value that counts as a full bar before each TeamScore
 * draws its side. Other panels reuse these parts through the shared view and MatchClock.
 */
#include "battle/modes/ScorePanel.h"

#include <algorithm>

namespace battle {

using game::EPlayerTeam;

constexpr float Height = HudStyle::ScoreHeight;
constexpr float Top = HudStyle::ScoreTop;

static std::string TwoDigits(int32_t number) {
    // Gives the last two digits of a number that must not be negative: 7 becomes "07" and 125
    // becomes "25". The braces make a string of these two characters; parentheses would select the
    // constructor that takes a count and a character.
    return {static_cast<char>('0' + number / 10 % 10), static_cast<char>('0' + number % 10)};
}

// Minutes end where seconds begin, 4 units left of the middle of the space after `left`. For a
// width of 104 and no left margin both meet at 48; for 140 and 32 they meet at 82.
MatchClock::MatchClock(platform::Parent parent, float width, float left)
    : background(AddHudBackground(parent, Placement::At({0.5f, 1}, {width, Height}, {0, -Top}))),
      _minutes(
          AddHudText(background, Placement::Inside(left, 0, (width - left) / 2 + 4, 0), Style::Heading, Align::End)),
      _seconds(
          AddHudText(background, Placement::Inside((width + left) / 2 - 4, 0, 0, 0), Style::Heading, Align::Start)) {}

void MatchClock::Show(int32_t seconds, bool keepsBackground) {
    const bool isRunning = seconds >= 0;
    background.Object().SetActive(isRunning || keepsBackground);
    _minutes.Object().SetActive(isRunning);
    _seconds.Object().SetActive(isRunning);
    // The remembered value survives hiding the digits, because the texts keep their content too.
    if (isRunning && _known != seconds) {
        _known = seconds;
        // Whole hours are dropped: 3675 seconds are 61 minutes and 15 seconds, shown as "01:15".
        _minutes.Set(Plain(TwoDigits(seconds / 60 % 60)));
        _seconds.Set(Plain(":" + TwoDigits(seconds % 60)));
    }
}

void LargeCountdown::Show(int32_t seconds) {
    // The same second arrives on many updates; ignoring repeats keeps the fade from starting over
    // each time. Zero is still shown, so a full countdown runs from 5 to 0.
    if (seconds < 0 || seconds > StartsAt || seconds == _previousSecond) {
        return;
    }
    _previousSecond = seconds;
    Object().Get<Text>().Set(Plain(seconds));
    Play(Fade());
}

void LargeCountdown::OnDisabled() {
    AAnimator::OnDisabled();
    // A digit cut off in mid-fade would otherwise still be visible when the object is enabled
    // again.
    Object().Get<Rectangle>().alpha = 0;
}

core::Routine LargeCountdown::Fade() {
    Rectangle& area = Object().Get<Rectangle>();
    // The quadratic easing keeps the digit readable at first: halfway through, `part` is 0.25 and
    // the alpha still 0.75.
    co_await core::Tween(1, core::Ease::InQuad, [&](float part) { area.alpha = 1 - part; });
}

// `_progress` is a reference and must be bound in the initialiser list, hence the lambda that
// builds the bar in place. It uses `_background`, which therefore has to be declared before it.
// The bar leaves 66 units free on the side nearest the clock for the score, whose column is 64
// wide.
TeamScore::TeamScore(platform::Parent parent, Side side)
    : _background(AddImage(parent,
                           Placement::At({0.5f, 1}, {184, Height}, {side == Side::Left ? -150.0f : 150.0f, -Top}),
                           Sprite::Round(Style::Corner))),
      _score(AddHudText(_background, side == Side::Left ? Placement::Right(64) : Placement::Left(64), Style::Heading)),
      _progress([&]() -> platform::ProgressImage& {
          const Placement placement =
              side == Side::Left ? Placement::Inside(12, 17, 66, 17) : Placement::Inside(66, 17, 12, 17);
          Rectangle& track = AddImage(_background, placement, Sprite::Round(6), Style::Sunken).Area();
          const auto edge =
              side == Side::Left ? platform::ProgressImage::Edge::Right : platform::ProgressImage::Edge::Left;
          constexpr float MinWidth = 12;
          return AddImage(track, Placement::Fill(), Sprite::Round(6), Style::TextColor)
              .Object()
              .Add<platform::ProgressImage>(MinWidth, edge);
      }()) {}

void TeamScore::SetScore(int32_t score, int32_t limit, const Color& color) {
    // Set before the early return, because the colour can change while the score and limit stay
    // the same.
    _background.tint = Style::Faded(color, 0.8f);
    if (_known == std::pair(score, limit)) {
        return;
    }
    _known = {score, limit};
    _score.Show(score);
    // Avoids dividing by zero, which happens without a limit while both sides have no points.
    // Otherwise 30 of 75 fills 0.4 of the bar, and a score beyond the limit stops at 1.
    if (limit == 0) {
        _progress.SetProgress(0);
    } else {
        constexpr float Seconds = 0.3f;
        _progress.Animate(std::min(static_cast<float>(score) / static_cast<float>(limit), 1.0f), Seconds);
    }
}

void DeathmatchGameInfoWithLimitsPanelView::SetTime(int32_t seconds) {
    clock.Show(seconds);
    largeCountdown.Show(seconds);
}

void DeathmatchGameInfoWithLimitsPanelView::SetTeamScore(const Score& own, const Score& others, int32_t limit) {
    // Without a limit, 12 points against 8 give a full bar and one filled by two thirds.
    const int32_t end = limit < 1 ? std::max(own.points, others.points) : limit;
    ally.SetScore(own.points, end, own.color);
    enemy.SetScore(others.points, end, others.color);
}

void DeathmatchGameInfoWithLimitsPanelView::SetTeamScore(const match::MatchStatus& matchStatus, int32_t limit,
                                                         const ILocalPlayerTeamProvider& teams,
                                                         const ITeamColorStyleProvider& styles) {
    const auto scoreOf = [&](EPlayerTeam team) { return Score{matchStatus.ScoreOf(team), styles.GetTeamColor(team)}; };
    SetTeamScore(scoreOf(teams.GetTeam()), scoreOf(match::EnemyOf(teams.GetTeam())), limit);
}

void DeathmatchGameInfoPanelPresenter::Update(float) {
    if (!view) {
        return;
    }
    view->SetTime(_matchStatus.WholeSecondsLeft());
    view->SetTeamScore(_matchStatus, _limit, _teams, _styles);
}

void SoloDeathmatchGameInfoPanelPresenter::Update(float) {
    if (!view) {
        return;
    }
    const core::EntityId self = _localPlayer.EntityId();
    const match::PlayerStatus rival = _matchStatus.TopOpponentOf(self);
    const players::Profile* profile = _profiles.TryGet(rival.Id);
    view->SetTime(_matchStatus.WholeSecondsLeft());
    view->SetTeamScore({_matchStatus.Of(self).Score, _styles.GetPlayerColor(self)},
                       {rival.Score, _styles.GetPlayerColor(rival.Id)}, _limit);
    // Without a profile the name is cleared, so that the previous rival's name does not stay
    // beside the new score.
    view->rivalsName.Set(profile ? LocalisedText(Plain(profile->Nickname)) : LocalisedText());
}

} // namespace battle
