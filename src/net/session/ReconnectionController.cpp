#include "net/session/ReconnectionController.h"

namespace net {

ReconnectionController::ReconnectionController(NetworkGameCreator& creator, const game::NetworkSettings& settings,
                                               game::IGameModeSwitcher* switcher, MatchStatusQuery& statusQuery)
    : _creator(creator), _settings(settings), _switcher(switcher), _statusQuery(statusQuery) {
    statusQuery.Answered.Subscribe(_lifetime, [this](GameRoomState match) { OnMatchStatus(match); });
    statusQuery.Failed.Subscribe(_lifetime, [this] { _isQueueSilent = true; });
    creator.Connected.Subscribe(_lifetime, [this] {
        _statusQuery.Forget();
        _hasWorld = _hasWorld && _creator.HasMatch();
        _isAnswered = true;
        _isGivenUp = false;
        _matchState = GameRoomState::InGame;
        _unanswered = 0;
        _attempts = _settings.ReconnectAttempts;
        _statusChanged(false);
    });
    creator.WorldSynced.Subscribe(_lifetime, [this] {
        _closedConnections = 0;
        _hasWorld = true;
    });
    creator.OnError.Subscribe(_lifetime, [this](MorvanthNetworkErrors code, const std::string&) { OnError(code); });
}

void ReconnectionController::OnError(MorvanthNetworkErrors code) {
    _statusChanged(true);
    _isMatchOver = code == MorvanthNetworkErrors::RoomNotFound;
    _isMatchOver || code == MorvanthNetworkErrors::InvalidProtocolError ? Fail() : Reconnect();
}

void ReconnectionController::Reconnect() {
    using Seconds = std::chrono::duration<float>;
    constexpr Seconds MinPause(5); // a pause even if an attempt fails immediately, e.g. without a network
    if (!CanRetry()) {
        return Fail();
    }
    core::Logger::Log("Reconnect to server, attempts left: {0}", _attempts);
    const auto now = std::chrono::steady_clock::now();
    const Seconds rest = _isAnswered ? Seconds() : std::max(MinPause - Seconds(now - _lastAttempt), Seconds());
    _lastAttempt = now + std::chrono::duration_cast<std::chrono::milliseconds>(rest);
    _isAnswered = false;
    _creator.Reconnect(rest.count());
    if (const QueueAddress& queue = _creator.Queue(); queue.Port != 0 && _creator.HasMatch()) {
        _statusQuery.Ask(queue, _creator.RoomId());
    }
}

void ReconnectionController::OnMatchStatus(GameRoomState match) {
    const bool wasGone = IsMatchGone();
    _isQueueSilent = false;
    _matchState = match;
    _attempts = _settings.ReconnectAttempts;
    if (!wasGone && IsMatchGone()) {
        _creator.Reconnect(); // try once more now that the network works: the result may still be available
    }
}

bool ReconnectionController::CanRetry() {
    // Attempts, at least five seconds apart; no match lasts longer than these five minutes.
    constexpr int32_t MaxUnanswered = 60;
    if (_isAnswered) {
        return ++_closedConnections < _settings.ReconnectAttempts && --_attempts > 0;
    }
    const bool isLost = _creator.HasMatch() && (++_unanswered > MaxUnanswered || IsMatchGone());
    _isMatchOver = isLost && _matchState != GameRoomState::Silent;
    return _creator.HasMatch() && !isLost && --_attempts > 0;
}

void ReconnectionController::Fail() {
    if (_creator.HasMatch()) { // otherwise, the player hadn't joined a match yet
        core::Logger::Log("!!!========= Reconnect failed =========!!!");
    }
    _isGivenUp = true;
    _statusQuery.Forget();
    _creator.Disconnect();
    _disconnected();
}

void ReconnectionController::TryReconnect() {
    _isGivenUp = false;
    _matchState = GameRoomState::InGame;
    _unanswered = _closedConnections = 0;
    _attempts = _settings.ReconnectAttempts;
    _lastAttempt = {};     // no pause, because the player has asked to reconnect
    _statusChanged(false); // closes the dialog that asks the player whether to reconnect
    _statusChanged(true);  // the connection is still lost
    Reconnect();
}

void ReconnectionController::Exit() {
    core::Logger::Log("Exit gameplay");
    if (IsMatchSilent()) { // the result may never arrive, so the last known score counts
        _isMatchOver = true;
        return _disconnected();
    }
    _attempts = 0;
    _statusQuery.Forget(); // otherwise its answer could start another attempt
    _creator.Disconnect();
    if (_switcher) {
        _switcher->SwitchForLocal(game::EGameMode::Menu2D, game::EScene::Menu2D);
    }
}

void ReconnectionController::TestDisconnectCheat() {
    _statusChanged(true);
    _creator.Disconnect();
    _attempts = 2;
    Reconnect();
}

} // namespace net
