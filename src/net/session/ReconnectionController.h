#pragma once

#include "game/modes/GameModeEvents.h"
#include "game/online/Reconnection.h"
#include "net/session/MatchStatusQuery.h"
#include "net/session/NetworkGameCreator.h"

namespace net {

/// Reconnects to a match after the connection has been lost. Gives up after one attempt fewer than
/// NetworkSettings::ReconnectAttempts. If the queue reports that the match is still running, continues for as long as a
/// match can last, unless the server accepts connections but keeps closing them. If the match has ended, or the queue
/// can't reach it either, makes one last attempt. If the match may still be running after that, the player decides what
/// to do. Doesn't reconnect to a match that stops answering before the player has joined it: there are other matches.
class ReconnectionController final : public core::Implements<game::IReconnectionController> {
public:
    /// `switcher` returns to the menu; may be null.
    ReconnectionController(NetworkGameCreator& creator, const game::NetworkSettings& settings,
                           game::IGameModeSwitcher* switcher, MatchStatusQuery& statusQuery);

    core::Event<bool>& ConnectionStatusChanged() override { return _statusChanged; }
    core::Event<>& ShowDisconnectedMessage() override { return _disconnected; }
    bool IsGivenUp() const override { return _isGivenUp; }
    bool IsMatchOver() const override { return _isMatchOver; }
    bool IsMatchSilent() const override {
        return _isGivenUp && !_isMatchOver && _hasWorld && _matchState == GameRoomState::Silent;
    }
    bool IsServerSilent() const override { return _isQueueSilent && _unanswered > 0; }
    void TryReconnect() override;
    void Exit() override;
    void TestDisconnectCheat() override;

private:
    void OnError(MorvanthNetworkErrors code);
    void Reconnect();
    void OnMatchStatus(GameRoomState match);
    /// Whether the queue says that the match has ended, or can't reach it either.
    bool IsMatchGone() const { return _matchState == GameRoomState::Ended || _matchState == GameRoomState::Silent; }
    bool CanRetry();
    void Fail();

    NetworkGameCreator& _creator;
    const game::NetworkSettings& _settings;
    game::IGameModeSwitcher* _switcher;
    MatchStatusQuery& _statusQuery;
    int32_t _attempts = 0;          // remaining
    int32_t _closedConnections = 0; // connections in a row that the server has closed
    int32_t _unanswered = 0;        // attempts in a row without an answer
    bool _isAnswered = false;       // whether the last attempt was answered
    /// The queue's last answer since the connection was lost.
    GameRoomState _matchState = GameRoomState::InGame;
    bool _hasWorld = false; // whether a state of the match has arrived, which includes the player's score
    bool _isQueueSilent = false;
    bool _isGivenUp = false;
    bool _isMatchOver = false;
    std::chrono::steady_clock::time_point _lastAttempt; // when the last attempt started, or will start after a pause
    core::Event<bool> _statusChanged;
    core::Event<> _disconnected;
    core::Lifetime _lifetime;
};

} // namespace net
