/*
 * Turns the timer's ticks into warnings by walking through two lists of levels, each with its own
 * counter that only goes up. Both subscriptions last until Dispose.
 */
#include "battle/royale/RoundWarnings.h"

namespace battle::royale {

void TimerAnimationController::Initialize() {
    _timer.OnTimeChange().Subscribe(_subscription, [this](int32_t secondsLeft) { OnTimeChange(secondsLeft); });
    _timer.OnTimeCompleted().Subscribe(_subscription, [this] { _sounds.StopAll(); });
}

void TimerAnimationController::OnTimeChange(int32_t secondsLeft) {
    if (!Enable) {
        return;
    }
    const auto isReached = [&](const std::vector<float>& levels, size_t level) {
        return level < levels.size() && static_cast<float>(secondsLeft) <= levels[level];
    };
    if (isReached(_animationLevels, _animationLevel) && !OnChangeAnimationLevel.IsEmpty()) {
        OnChangeAnimationLevel(static_cast<int32_t>(++_animationLevel));
    }
    // With levels 30, 20 and 10, one peep sounds from 30 to 21 seconds left and the other from 20
    // to 11. If the first tick comes at 8, the counter still climbs by one per tick: 1 at 8, 2 at
    // 7, 3 at 6.
    _soundLevel += isReached(_soundLevels, _soundLevel);
    if (_soundLevel == 1 || _soundLevel == 2) { // the sound repeats every second; the last level is silent
        _sounds.Play(game::SoundId(_soundLevel == 1 ? "BattleRoyaleTimer_OnePeep" : "BattleRoyaleTimer_TwoPeep"));
    }
}

} // namespace battle::royale
