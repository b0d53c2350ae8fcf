#include "server/GameHost.h"

#include <random>

namespace server {

GameHost::GameHost(net::Transport& transport, const GameHostSettings& settings)
    : AbstractNetwork(transport, ServersApplication), _scheduler(transport.Scheduler()), _settings(settings) {
    CallLater();
}

void GameHost::Call() {
    Connect(_settings.queueAddress, _settings.queuePort);
}

void GameHost::CallLater() {
    constexpr float seconds = 0.5f;
    _nextCall.End();
    _scheduler.After(_nextCall, seconds, [this] { Call(); });
}

void GameHost::OnConnected(net::Session& session) {
    session.AddMessageHandler<net::CreateMatchRequestDtoS2S>(core::Method<&GameHost::OnWanted>(this));
    session.AddMessageHandler<net::TryToAddDtoS2S>(core::Method<&GameHost::OnTryToAdd>(this));
    session.SendReliableMessageOrdered(net::RegisterGameServerDtoS2S{_settings.address, _settings.port});
    TellRoom();
}

void GameHost::OnDisconnected(const net::Session*) {
    CallLater();
}

void GameHost::OnError(net::MorvanthNetworkErrors code, const std::string& text) {
    AbstractNetwork::OnError(code, text);
    Shut();
    CallLater();
}

void GameHost::OnWanted(const net::CreateMatchRequestDtoS2S& message) {
    int32_t room = 0;
    if (_matches.size() < _settings.mostMatches) {
        std::random_device random; // who isn't sent here shall not find it
        do {
            room = static_cast<int32_t>(random() >> 1);
        } while (room == 0 || _matches.contains(room));
        _matches[room] = message;
    }
    CurrentSession()->SendReliableMessageOrdered(net::CreateMatchResponceDtoS2S{
        message.MatchUid, room, net::MatchDataDto{message.RoomMode, message.SubMode, message.Scene}});
    TellRoom();
    if (room != 0) {
        Opened(room, message);
    }
}

void GameHost::OnTryToAdd(const net::TryToAddDtoS2S& message) {
    CurrentSession()->SendReliableMessageOrdered(
        net::TryToAddDtoS2S{message.RoomId, _matches.contains(message.RoomId), message.PlayerId});
}

void GameHost::End(int32_t room) {
    const auto match = _matches.extract(room);
    if (match && IsConnected()) {
        const net::CreateMatchRequestDtoS2S& wanted = match.mapped();
        CurrentSession()->SendReliableMessageOrdered(net::EndMatchResponceDtoS2S{
            wanted.MatchUid, room, net::MatchDataDto{wanted.RoomMode, wanted.SubMode, wanted.Scene}});
        TellRoom();
    }
}

void GameHost::TellRoom() {
    const size_t left = _settings.mostMatches - _matches.size();
    CurrentSession()->SendReliableMessageOrdered(net::GameServerServerInfoDtoS2C{
        .Status = static_cast<int32_t>(left), .SessionCount = static_cast<int32_t>(_matches.size())});
}

} // namespace server
