#include "net/session/MatchSearch.h"

namespace net {

MatchSearch::MatchSearch(IMatchMakingNetworkService& queue, NetworkGameCreator& creator,
                         game::IReconnectionController& connection)
    : _queue(queue), _creator(creator) {
    queue.Connected().Subscribe(_lifetime, [this] { OnConnected(); });
    queue.MatchFound().Subscribe(
        _lifetime, [this](const std::string& address, int32_t port, int32_t room, const MatchDataDto& kind) {
            OnFound({address, port, room, kind});
        });
    queue.MatchStatusReceived().Subscribe(_lifetime, [this](GameRoomState match) { OnMatchStatus(match); });
    queue.Error().Subscribe(_lifetime,
                            [this](MorvanthNetworkErrors kind, const std::string& text) { OnQueueError(kind, text); });
    connection.ConnectionStatusChanged().Subscribe(_lifetime, [this](bool isLost) { _isMatchSilent = isLost; });
    creator.WorldSynced.Subscribe(_lifetime, [this] { _failedReturns = 0; });
    connection.ShowDisconnectedMessage().Subscribe(_lifetime, [this] { OnMatchLost(); });
}

void MatchSearch::Start(const MatchRequest& request) {
    constexpr int32_t MaxTries = 3; // a bad network sometimes loses a whole connection attempt
    Stop();
    _request = request;
    _reason.clear();
    _isSearching = true;
    _triesLeft = MaxTries;
    _isMatchRunning = false;
    _creator.HasTicket({_request.Address, _request.Port}) ? ReturnToMatch() : AskQueue();
}

void MatchSearch::ReturnToMatch() {
    _isReturning = true; // set first, because the connection may fail immediately
    _creator.ReturnToMatch({_request.Address, _request.Port});
}

void MatchSearch::Stop() {
    if (std::exchange(_isSearching, false)) {
        _queue.Disconnect();
    }
    const bool wasReturning = std::exchange(_isReturning, false);
    if (std::exchange(_match, {}) || wasReturning) {
        _creator.Disconnect();
    }
}

void MatchSearch::AskQueue() {
    if (std::exchange(_match, {})) {
        _creator.Disconnect();
    }
    _queue.Reconnect(); // reports a failed connection as an error even if an earlier one succeeded
    _queue.Connect(_request.Address, _request.Port);
}

const MatchMakingPlayerInfoDtoS2C* MatchSearch::QueueStatus() const {
    const auto& status = _queue.MakingPlayerInfo();
    return _isSearching && !_match && _queue.IsConnected() && status ? &*status : nullptr;
}

std::pair<game::EGameMode, game::EGameSubMode> MatchSearch::Expected() const {
    const auto named = [](const auto& received) {
        return std::pair(static_cast<game::EGameMode>(received.RoomMode),
                         static_cast<game::EGameSubMode>(received.SubMode));
    };
    if (_match) {
        return named(_match->kind);
    }
    const auto* status = QueueStatus();
    return status ? named(*status) : std::pair(_request.GameMode, _request.GameSubMode.value_or(game::EGameSubMode()));
}

const OthersDtoS2C* MatchSearch::Others() const {
    return QueueStatus() && _queue.Others() ? &*_queue.Others() : nullptr;
}

void MatchSearch::ClearPreferences() {
    _request = {.Address = _request.Address, .Port = _request.Port};
    EnterQueue();
}

void MatchSearch::OnConnected() {
    constexpr int32_t MaxFailedReturns = 10;   // about half a minute
    _request.Address = _queue.RemoteAddress(); // so that tickets are valid for any name of this server
    _queue.Introduce(_creator.Company());
    const ReconnectTicket ticket = _creator.Ticket();
    ticket.Proof.empty() || _failedReturns >= MaxFailedReturns ? EnterQueue() : _queue.AskForMatchStatus(ticket.RoomId);
}

void MatchSearch::OnMatchStatus(GameRoomState match) {
    _isMatchRunning = match != GameRoomState::Ended;
    // A server that knows the match has found it, even at another address. After the end, the result may still be
    // available.
    _isMatchRunning || _creator.HasTicket({_request.Address, _request.Port}) ? ReturnToMatch() : EnterQueue();
}

void MatchSearch::EnterQueue() {
    constexpr int32_t Any = -1;
    _queue.EnterQueue(_request.GameMode, _request.GameSubMode.value_or(game::EGameSubMode(Any)),
                      _request.Scene.value_or(game::EScene(Any)), _creator.GetPlayerId());
}

void MatchSearch::OnFound(const Match& match) {
    if (!_match) {
        _match = match;
        _isMatchSilent = false;
        _creator.SetQueue({_request.Address, _request.Port});
        Found();
        if (_match) { // a listener may have stopped the search
            Join();
        }
    }
}

void MatchSearch::Join() {
    _creator.CreateNetworkGame(_match->address, _match->port, _match->room);
}

void MatchSearch::OnQueueError(MorvanthNetworkErrors kind, const std::string& reason) {
    using enum MorvanthNetworkErrors;
    // Whether the match ended before the player could join it.
    const bool hasMatchEnded = _match && !_creator.HasMatch() && kind == IllegalServerState;
    if (!_isSearching || _isReturning || (_match && !hasMatchEnded)) {
        return; // the queue isn't needed after it has found a match
    }
    if ((hasMatchEnded || kind == ConnectionError) && --_triesLeft > 0) {
        return AskQueue();
    }
    Fail({.Kind = kind, .Reason = reason});
}

void MatchSearch::OnMatchLost() {
    if (std::exchange(_isReturning, false)) {
        const bool isRefused = _creator.LastError().first != MorvanthNetworkErrors::ConnectionError;
        _failedReturns += _isMatchRunning;
        // If the queue still answers, the player's own network works, so an ended match and its result are gone.
        if (isRefused || (_queue.IsConnected() && !_isMatchRunning)) {
            _creator.DeleteTicket();
        }
        return AskQueue();
    }
    if (!_isSearching || !_match) {
        return;
    }
    const auto& [kind, reason] = _creator.LastError();
    if (kind == MorvanthNetworkErrors::ConnectionError && !_queue.IsConnected()) { // the whole server is gone
        _match.reset();
        return OnQueueError(kind, reason);
    }
    if (kind == MorvanthNetworkErrors::InvalidProtocolError || --_triesLeft < 1) {
        return Fail({.Kind = kind, .Reason = reason, .MatchPort = _match->port});
    }
    // If the server answers but refuses the player, ask the queue for another match.
    kind == MorvanthNetworkErrors::ConnectionError ? Join() : AskQueue();
}

void MatchSearch::Fail(const SearchFailure& failure) {
    Stop();
    _reason = failure.Reason;
    Failed(failure);
}

} // namespace net
