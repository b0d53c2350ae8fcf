/*
 * Drives the countdown and the counters of the round's main panel. Timer events set the digits
 * directly, while a new warning level is only stored and shapes the pulse that the next SetTime
 * starts. The counters are read again in each update instead of waiting for events.
 */
#include "battle/royale/GameInfoPanel.h"

#include "core/random/RandomProvider.h"

#include <fmt/format.h>

namespace battle::royale {

void RoundClock::SetTime(int32_t seconds) {
    // Hours are dropped: 3725 seconds give 62 % 60 = 2 minutes and show as 02:05.
    const core::LocalisedText text = Plain(fmt::format("{:02}:{:02}", seconds / 60 % 60, seconds % 60));
    _timer.Set(text);
    _flare.Set(text);
    if (_level > 0 && Object().IsActive()) {
        Play(Pulse());
    }
}

void RoundClock::OnDisabled() {
    AAnimator::OnDisabled();
    Show(1);
}

core::Routine RoundClock::Pulse() {
    constexpr float Seconds = 1;
    co_await core::Tween(Seconds, core::Ease::Linear, [this](float part) { Show(part); });
}

void RoundClock::Show(float part) {
    constexpr float MaxScale = 1.5f;
    constexpr float Shake = 3; // UI units
    const Color color = platform::Mix(HudStyle::Red, HudStyle::White, part);
    _timer.color = _flare.color = color;
    // Halfway through a pulse, the flare's alpha is 0.25, its size factor is 1.25 and, from level
    // 2 on, the shake reaches 1.5 units. At part 1 the flare is invisible and the digits are back
    // at rest, which is why OnDisabled ends there.
    _flare.Area().alpha = (1 - part) * (1 - part);
    HudStyle::SetSize(_flare.Object(), std::lerp(1.0f, MaxScale, part));
    const float reach = _level > 1 ? Shake * (1 - part) : 0;
    core::IRandomProvider& random = core::GlobalRandom();
    _timer.Area().placement.position =
        reach > 0 ? _restPosition + platform::Vector2{random.Next(-reach, reach), random.Next(-reach, reach)}
                  : _restPosition;
}

void GameInfoPanelPresenter::Subscribe() {
    // The event only reports later changes, so the current time is read here. A negative one would
    // show a minus sign.
    view->clock.SetTime(std::max(_timer.IntegerTime(), 0));
    _timer.OnTimeChange().Subscribe(subscribed, [this](int32_t seconds) { view->clock.SetTime(seconds); });
    _warnings.OnChangeAnimationLevel.Subscribe(subscribed,
                                               [this](int32_t level) { view->clock.SetAnimationLevel(level); });
}

void GameInfoPanelPresenter::Update(float) {
    if (view) {
        const match::StatisticsEntry* own = _playerStatistics.TryGet(_localPlayer.EntityId());
        view->alive.Show(_statistics.Alive());
        view->kills.Show(own ? own->Kills : 0);
    }
}

} // namespace battle::royale
