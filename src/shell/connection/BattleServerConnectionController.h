#pragma once

#include "core/container/List.h"
#include "core/mediation/Lifecycle.h"
#include "core/mediation/Updatables.h"
#include "match/GameplaySignals.h"
#include "reports/Analytics.h"
#include "shell/connection/ConnectionScreens.h"
#include "shell/connection/MatchPause.h"
#include "shell/connection/ServerAvailability.h"

namespace shell {

/// Watches the connection during a match. The match pauses while the server doesn't answer, and is abandoned if this
/// takes too long. Online matches detect a lost connection themselves.
class BattleServerConnectionController final
    : public core::Implements<core::IAlwaysUpdatable, core::IAlwaysApplicationPauseListener, match::IGameStartListener,
                              match::IGameOverListener, match::IGameLeaveListener, core::IDisposable> {
public:
    BattleServerConnectionController(IServerAvailabilityProvider& server, const ServerTimeoutsConfig& settings,
                                     const game::IGameplayTypeProvider& gameplay, MatchPause& pause,
                                     const core::List<IConnectionStatePanelPresenter>& indicators,
                                     IDisconnectedScreenPresenter& screen, reports::IAnalytics& analytics)
        : _server(server),
          _settings(settings),
          _gameplay(gameplay),
          _pause(pause),
          _indicators(indicators),
          _screen(screen),
          _analytics(analytics) {}

    void Update(float deltaTime) override;
    /// Abandons the match if the program was in the background for too long.
    void OnApplicationPause(bool isPaused, float pauseSeconds) override;
    void OnGameStart(const match::GameStartSignal& signal) override;
    void OnGameOver(const match::GameOverSignal&) override { _isWatching = false; }
    void OnGameLeave(const match::GameLeaveSignal&) override { _isWatching = false; }
    void Dispose() override { _probes.End(); }

private:
    /// Whether there is a server to watch, and the match isn't an online match.
    bool ShouldWatch() const;
    void OnSuccess();
    void OnFail();
    void SetPaused(bool isPaused);
    void GiveUp();
    void Report(const std::string& type);

    IServerAvailabilityProvider& _server;
    const ServerTimeoutsConfig& _settings;
    const game::IGameplayTypeProvider& _gameplay;
    MatchPause& _pause;
    const core::List<IConnectionStatePanelPresenter>& _indicators;
    IDisconnectedScreenPresenter& _screen;
    reports::IAnalytics& _analytics;
    bool _isWatching = false; // from the start of the match until it ends, is left or is abandoned
    bool _isPaused = false;
    float _sinceProbe = 0;   // seconds since the last check
    float _sinceSuccess = 0; // seconds since the last successful check
    core::Lifetime _probes;
};

} // namespace shell
