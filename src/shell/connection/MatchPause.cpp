#include "shell/connection/MatchPause.h"

namespace shell {

void MatchPause::Set(EMatchPause who, bool isWanted) {
    _wanted[static_cast<size_t>(who)] = isWanted;
    const bool isPaused = _wanted.any();
    _input.SetActive(!isPaused);
    if (_gameplay.GameplayType() != core::EGameplayType::Local || std::exchange(_isPaused, isPaused) == isPaused) {
        return;
    }
    _bots.SetLocalIsEnabled(!isPaused);
    if (isPaused) {
        _wasTimerRunning = _timer.IsEnabled();
        _timer.SetEnable(false);
    } else if (_wasTimerRunning) {
        _timer.SetEnable(true);
    }
    _clock.isResting = isPaused && _wasTimerRunning && !_isOver; // or the result would never come
}

} // namespace shell
