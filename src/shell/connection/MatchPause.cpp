#include "shell/connection/MatchPause.h"

namespace shell {

void MatchPause::Set(EMatchPause who, bool isWanted) {
    _wanted[static_cast<size_t>(who)] = isWanted;
    _input.SetActive(!IsInputPaused());
    if (who == EMatchPause::Connection && _gameplay.GameplayType() == game::EGameplayType::Local) {
        _bots.SetLocalIsEnabled(!isWanted); // disabled bots forget their targets, so the menu only stops the clock
    }
    Refresh();
}

void MatchPause::OnGameStart(const match::GameStartSignal&) {
    _isPlayed = true;
    Refresh();
}

void MatchPause::OnGameOver(const match::GameOverSignal&) {
    _timer.SetEnable(false); // otherwise the final countdown would continue while the results are shown
    ResumeAll();
}

void MatchPause::ResumeAll() {
    _isPlayed = false;
    Refresh();
}

void MatchPause::Refresh() {
    _clock.isPaused = _isPlayed && IsPaused();
    _clock.isOnline = _isPlayed && _gameplay.GameplayType() == game::EGameplayType::Network;
}

} // namespace shell
