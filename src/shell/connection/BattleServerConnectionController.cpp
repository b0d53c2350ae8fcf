/*
 * Probes the server at intervals during offline matches and turns the answers into a pause, a
 * resume or the disconnected screen. Update advances two clocks: one spaces the probes, the other
 * measures the silence since the last success. OnFail pauses the match and OnSuccess resumes it.
 * GiveUp ends the watching, after which late answers are ignored.
 */
#include "shell/connection/BattleServerConnectionController.h"

namespace shell {

bool BattleServerConnectionController::ShouldWatch() const {
    return _server.CanCheck() && _gameplay.GameplayType() != game::EGameplayType::Network;
}

void BattleServerConnectionController::OnGameStart(const match::GameStartSignal& signal) {
    _isWatching = ShouldWatch() && signal.GameMode != game::EGameMode::Tutorial;
}

void BattleServerConnectionController::Update(float deltaTime) {
    if (!_isWatching) {
        return;
    }
    _sinceProbe += deltaTime;
    _sinceSuccess += deltaTime;
    // Tested first, so that no new probe starts once time is up. With the default 15 and 5 seconds
    // and no answers, probes start at about 5 and 10, and 15 gives up.
    if (_sinceSuccess >= _settings.BattleRestartTimeout) {
        GiveUp();
    } else if (_sinceProbe >= _settings.BattlePeriodicalTimeout) {
        _sinceProbe = 0;
        _server.CheckServer(
            _probes, [this] { OnSuccess(); }, [this] { OnFail(); });
    }
}

void BattleServerConnectionController::OnApplicationPause(bool isPaused, float pauseSeconds) {
    if (!isPaused && pauseSeconds >= _settings.AppPauseTimeout && ShouldWatch()) {
        SetPaused(true);
        GiveUp();
    }
}

void BattleServerConnectionController::OnSuccess() {
    if (_isWatching) {
        _sinceSuccess = 0;
        if (_isPaused) {
            SetPaused(false);
        }
        for (IConnectionStatePanelPresenter& indicator : _indicators) {
            // The clock was reset when the probe was sent, so an answer after 0.25 s shows as 250.
            indicator.SetPing(static_cast<int32_t>(_sinceProbe * 1000));
        }
    }
}

void BattleServerConnectionController::OnFail() {
    // Of several failures in a row, only the first pauses and reports.
    if (_isWatching && !_isPaused) {
        SetPaused(true);
        Report("timeout");
    }
}

void BattleServerConnectionController::SetPaused(bool isPaused) {
    _isPaused = isPaused;
    _pause.Set(EMatchPause::Connection, isPaused);
    for (IConnectionStatePanelPresenter& indicator : _indicators) {
        indicator.SetState(isPaused ? EConnectionState::Red : EConnectionState::Green);
    }
}

void BattleServerConnectionController::GiveUp() {
    _isWatching = false;
    _screen.Show();
    Report("disconnected");
}

void BattleServerConnectionController::Report(const std::string& type) {
    _analytics.Create("connection_issues").SetParameter("type", type).SetParameter("game_mode", "combat").Flush(false);
}

} // namespace shell
