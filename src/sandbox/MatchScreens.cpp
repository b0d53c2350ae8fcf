/*
 * Draws the match read-outs at the top of the screen and moves from a finished match to the next
 * one. The board works out its lines anew on each draw from the timer, score, match state and
 * capture points, and keeps nothing between frames. Apart from that, the added-player signal sets
 * the entity that the shared viewpoint follows, and the end-of-match state counts down a pause
 * before it switches scenes.
 */
#include "sandbox/MatchScreens.h"

#include "battle/map/Map.h"
#include "core/text/Format.h"
#include "match/modes/CapturePoints.h"
#include "platform/drawing/DrawList.h"

namespace sandbox {

static const char* GoalOf(core::EGameMode mode) {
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

void Board::OnDraw(platform::DrawList& list) {
    constexpr platform::Color White{0.95f, 0.97f, 1};
    constexpr platform::Color Shade{0.03f, 0.05f, 0.08f, 0.55f};
    constexpr float HalfWidth = 225;
    // Adds a shaded strip 450 wide about the middle, starting 4 above the text, and then the text
    // itself.
    const auto line = [&](float y, std::string text) {
        list.signs.push_back({{0.5f, 0}, {-HalfWidth, y - 4}, {2 * HalfWidth, 26}, Shade, ""});
        list.signs.push_back({{0.5f, 0}, {0, y}, {}, White, std::move(text)});
    };
    // Held at zero so that a timer that has run past its end doesn't print negative parts; 125
    // seconds read as 2:05.
    const int32_t seconds = std::max(_timer.IntegerTime(), 0);
    line(14, core::Format("{0}:{1:D2}   {2}", seconds / 60, seconds % 60, _score.ToText()));
    DrawPoints(list);
    constexpr float ReadingSeconds = 8;
    // The timer counts down, so a match of 180 seconds shows its goal while more than 172 are
    // left.
    const bool hasJustBegun = _timer.CurrentTime() > _common.MatchDuration() - ReadingSeconds;
    if (_fsm.CurrentState() == match::EGameplayState::GameProcess && hasJustBegun) {
        line(74, GoalOf(_common.CurrentGameMode()));
    }
    if (_fsm.CurrentState() == match::EGameplayState::Custom1) {
        line(44, "Hold the flag!");
    }
    if (_fsm.CurrentState() == match::EGameplayState::GameOver) {
        line(74, Winner() + "   The next match begins in a moment");
    }
}

void Board::DrawPoints(platform::DrawList& list) const {
    constexpr float Width = 64;
    constexpr float Gap = 8;
    const float seconds = _settings.CapturePointDuration();
    // Starts half the row's width left of the middle: three points begin at -108, -36 and 36.
    // Without points the loop adds nothing.
    float x = -(Width + Gap) * static_cast<float>(_entities.Count<match::CapturePoint>()) / 2;
    for (const match::CapturePoint& point : _entities.Values<match::CapturePoint>()) {
        platform::Color owner = battle::TeamColor(point.CurrentTeam);
        owner.a = 0.8f;
        // A duration of zero would divide by zero, so the bar stays empty then. With 2 of 5
        // seconds done it is 0.4 of the tile, 25.6 wide.
        const float progress = seconds > 0 ? point.CaptureTimer / seconds : 0;
        list.signs.push_back({{0.5f, 0}, {x, 44}, {Width, 22}, owner, ""});
        list.signs.push_back({{0.5f, 0}, {x, 66}, {Width * progress, 5}, battle::TeamColor(point.TimerTeam), ""});
        list.signs.push_back({{0.5f, 0},
                              {x + Width / 2, 46},
                              {},
                              {1, 1, 1},
                              core::Format(IsContested(point) ? "{0} !" : "{0}", point.Name)});
        x += Width + Gap;
    }
}

std::string Board::Winner() const {
    const match::GameOverInfo info = _gameOver.GameOverInfo();
    if (info.WinnerTeam != core::EPlayerTeam::None) {
        return core::Format("{0} wins!", info.WinnerTeam);
    }
    // Without a winning team, exactly one winning player is named; none or several make a draw.
    return info.WinningPlayers.size() == 1 ? _profiles.Get(info.WinningPlayers[0])->Nickname + " wins!" : "A draw!";
}

void MatchScreens::OnPlayerAdded(const players::PlayerAddedSignal& signal) {
    // The chosen player is known by number before the entity exists; from here on, whoever shares
    // the viewpoint finds the entity by its id.
    if (signal.Player.Id == _viewpoint.number) {
        _viewpoint.player = signal.Player.EntityId;
    }
}

void MatchScreens::Dispose() {
    if (_object) {
        _object->SetActive(false);
        _object->Destroy();
    }
}

void NextMatch::Enter(match::GameplayContext& context) {
    constexpr float ReadingSeconds = 5;
    // The pause covers the delay before the result appears plus the time to read it: a delay of 3
    // gives 8 seconds.
    context.Pause = _settings.CommonSettings().DelayBeforeShowBattleResult + ReadingSeconds;
}

bool NextMatch::Update(match::GameplayContext& context, float deltaTime) {
    // Remembered before the subtraction so that the switch is asked for once, in the frame that
    // crosses zero. With 0.01 left and a frame of 0.016 it happens now; in the next frame the
    // pause is already negative and nothing follows.
    const bool isWaiting = context.Pause > 0;
    context.Pause -= deltaTime;
    if (isWaiting && context.Pause <= 0) {
        _switcher.SwitchForLocalRandomScene(_switcher.CurrentGameMode());
    }
    return false;
}

} // namespace sandbox
