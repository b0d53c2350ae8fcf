/*
 * Checks the server at a fixed interval once started, and stops at the first failure, which is
 * logged, shown to the player and reported.
 */
#include "shell/connection/InternetConnectionController.h"

#include "core/logging/Logger.h"

namespace shell {

void InternetConnectionController::Update(float deltaTime) {
    if (!_isStarted) {
        return;
    }
    _sinceProbe += deltaTime;
    if (_sinceProbe >= _settings.PeriodicalTimeout) {
        _sinceProbe = 0;
        // A success needs no reaction, and CheckServer accepts an empty callback.
        _server.CheckServer(_probes, nullptr, [this] { OnConnectionFail(); });
    }
}

void InternetConnectionController::OnConnectionFail() {
    core::Logger::Log("Server connection check - Fail");
    _isStarted = false;
    _screen.Show();
    _analytics.Create("connection_issues")
        .SetParameter("type", "disconnected")
        .SetParameter("game_mode", "menu2d")
        .Flush(false);
}

} // namespace shell
