#include "net/session/MatchSearch.h"

namespace net {

MatchSearch::MatchSearch(IMatchMakingNetworkService& queue, NetworkGameCreator& creator,
                         game::IReconnectionController& connection, game::NetworkSettings& settings)
    : _queue(queue), _creator(creator), _settings(settings) {
    queue.Connected().Subscribe(_lifetime, [this] { OnConnected(); });
    queue.MatchFound().Subscribe(_lifetime, [this](const std::string& address, int32_t port, int32_t room,
                                                   const MatchDataDto&) { OnFound(address, port, room); });
    queue.Error().Subscribe(_lifetime, [this](MorvanthNetworkErrors kind, const std::string& text) {
        if (!_isFound) { // else the queue has done its part
            Fail(kind, text);
        }
    });
    creator.OnError.Subscribe(_lifetime, [this](MorvanthNetworkErrors, const std::string& text) { _fault = text; });
    connection.ShowDisconnectedMessage().Subscribe(_lifetime,
                                                   [this] { Fail(MorvanthNetworkErrors::ConnectionError, _fault); });
}

void MatchSearch::Start(const MatchWish& wish) {
    Stop();
    _wish = wish;
    _reason.clear();
    _isSearching = true;
    _queue.Reconnect(); // so that every failure is told
    _queue.Connect(wish.Address, wish.Port);
}

void MatchSearch::Stop() {
    if (std::exchange(_isSearching, false)) {
        _queue.Disconnect();
    }
    if (std::exchange(_isFound, false)) {
        _creator.Disconnect();
    }
}

const MatchMakingPlayerInfoDtoS2C* MatchSearch::Place() const {
    const auto& place = _queue.MakingPlayerInfo();
    return _isSearching && !_isFound && _queue.IsConnected() && place ? &*place : nullptr;
}

void MatchSearch::OnConnected() {
    constexpr int32_t any = -1;
    _queue.EnterQueue(_wish.GameMode,
                      _wish.GameMode == game::EGameMode::Unknown ? game::EGameSubMode(any) : _wish.GameSubMode,
                      _wish.Scene.value_or(game::EScene(any)), _creator.GetPlayerId());
}

void MatchSearch::OnFound(const std::string& address, int32_t port, int32_t room) {
    if (!std::exchange(_isFound, true)) {
        _settings.LocalPlayerPrediction = _wish.IsPredicted;
        _creator.CreateNetworkGame(address, port, room);
    }
}

void MatchSearch::Fail(MorvanthNetworkErrors kind, const std::string& reason) {
    if (_isSearching) {
        Stop();
        _reason = reason;
        Failed(kind, reason);
    }
}

} // namespace net
