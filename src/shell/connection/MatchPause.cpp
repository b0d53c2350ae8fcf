#include "shell/connection/MatchPause.h"

namespace shell {

void MatchPause::Set(EMatchPause cause, bool isRequested) {
    _requests[static_cast<size_t>(cause)] = isRequested;
    _input.SetActive(!IsInputPaused());
    // Disabled bots forget their targets, so they are only disabled when the connection is lost. For other causes, such
    // as an open menu, Refresh just stops the clock.
    if (cause == EMatchPause::Connection && _gameplay.GameplayType() == game::EGameplayType::Local) {
        _bots.SetLocalIsEnabled(!isRequested);
    }
    Refresh();
}

void MatchPause::OnGameStart(const match::GameStartSignal&) {
    _isMatchRunning = true;
    Refresh();
}

void MatchPause::OnGameOver(const match::GameOverSignal&) {
    _timer.SetEnable(false); // otherwise the final countdown would continue while the results are shown
    ResumeAll();
}

void MatchPause::ResumeAll() {
    _isMatchRunning = false;
    Refresh();
}

void MatchPause::Refresh() {
    _clock.isPaused = _isMatchRunning && IsPaused();
    _clock.isOnline = _isMatchRunning && _gameplay.GameplayType() == game::EGameplayType::Network;
}

} // namespace shell
