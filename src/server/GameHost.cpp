#include "server/GameHost.h"

#include "server/HostKey.h"

#include <random>

namespace server {

GameHost::GameHost(net::Transport& transport, const GameHostSettings& settings)
    : AbstractNetwork(transport, ServersApplication), _scheduler(transport.Scheduler()), _settings(settings) {
    RegisterLater();
}

void GameHost::Register() {
    Connect(_settings.queueAddress, _settings.queuePort);
}

void GameHost::RegisterLater(float seconds) {
    _retry.End();
    _scheduler.After(_retry, seconds, [this] { Register(); });
}

void GameHost::OnConnected(net::Session& session) {
    for (auto& [room, match] : _matches) {
        // These ids date from before the connection was lost. A restarted queue may have given them to other matches.
        match.request.MatchUid = 0;
    }
    session.AddMessageHandler<net::ChallengeDtoS2S>(core::Method<&GameHost::OnChallenge>(this));
    session.AddMessageHandler<net::AcceptedDtoS2S>(core::Method<&GameHost::OnAccepted>(this));
    session.AddMessageHandler<net::CreateMatchRequestDtoS2S>(core::Method<&GameHost::OnMatchRequested>(this));
    session.AddMessageHandler<net::TryToAddDtoS2S>(core::Method<&GameHost::OnTryToAdd>(this));
}

void GameHost::OnChallenge(const net::ChallengeDtoS2S& message) {
    // Reads the file each time, so that a host without the key only needs a copy, but no restart.
    const std::string key = ReadHostKey(_settings.keyFile);
    CurrentSession()->SendReliableMessageOrdered(
        net::SignatureDtoS2S{SignChallenge(key, message.Challenge.value_or(""))});
}

void GameHost::OnAccepted(const net::AcceptedDtoS2S&) {
    _fault.clear();
    core::Logger::Log(core::Format("Registered with the queue at {0}:{1}", _settings.queueAddress, _settings.queuePort),
                      core::LogLevel::Info);
    CurrentSession()->SendReliableMessageOrdered(net::RegisterGameServerDtoS2S{_settings.address, _settings.port});
    for (const auto& [room, match] : _matches) {
        if (match.port != 0) {
            SendOpened(room);
        }
    }
    SendCapacity();
}

void GameHost::OnDisconnected(const net::Session*) {
    RegisterLater();
}

void GameHost::OnError(net::MorvanthNetworkErrors code, const std::string& text) {
    AbstractNetwork::OnError(code, text);
    if (std::exchange(_fault, text) != text) {
        if (code == net::MorvanthNetworkErrors::IllegalServerState) { // sent by the queue if it refuses the key
            core::Logger::LogError("Cannot register with the queue at {0}:{1}, retrying: '{2}' is missing or isn't a "
                                   "copy of the queue's key",
                                   _settings.queueAddress, _settings.queuePort, _settings.keyFile.string());
        } else {
            core::Logger::LogError("Cannot reach the queue, retrying: {0}", text);
        }
    }
    DisconnectSilently();
    // An outdated host retries rarely, because the transport logs each attempt.
    RegisterLater(code == net::MorvanthNetworkErrors::InvalidProtocolError ? 30 : 0.5f);
}

static net::MatchDataDto DataOf(const net::CreateMatchRequestDtoS2S& request) {
    return {request.RoomMode, request.SubMode, request.Scene};
}

void GameHost::OnMatchRequested(const net::CreateMatchRequestDtoS2S& message) {
    if (!_isReady || _matches.size() >= _settings.maxMatches) {
        CurrentSession()->SendReliableMessageOrdered(
            net::CreateMatchResponceDtoS2S{message.MatchUid, 0, DataOf(message)});
        return;
    }
    std::random_device random; // unpredictable, so that only players sent here can find the room
    int32_t room = 0;
    do {
        room = static_cast<int32_t>(random() >> 1);
    } while (room == 0 || _matches.contains(room));
    _matches[room] = {message};
    SendCapacity();
    MatchRequested(room, message);
}

void GameHost::Open(int32_t room, int32_t port) {
    const auto match = _matches.find(room);
    if (match != _matches.end() && std::exchange(match->second.port, port) == 0 && IsConnected()) {
        SendOpened(room);
    }
}

void GameHost::SendOpened(int32_t room) const {
    const auto& [request, port] = _matches.at(room);
    // The queue assigns this address to every room that opens after this message.
    CurrentSession()->SendReliableMessageOrdered(net::RegisterGameServerDtoS2S{_settings.address, port});
    CurrentSession()->SendReliableMessageOrdered(
        net::CreateMatchResponceDtoS2S{request.MatchUid, room, DataOf(request)});
}

void GameHost::OnTryToAdd(const net::TryToAddDtoS2S& message) {
    const std::string players = message.PlayerId.value_or("");
    const auto match = _matches.find(message.RoomId);
    if (match == _matches.end() || match->second.port == 0) {
        return AnswerJoin(message.RoomId, players, false);
    }
    JoinRequested(message.RoomId, players);
}

void GameHost::AnswerJoin(int32_t room, const std::string& players, bool isAccepted) {
    if (IsConnected()) {
        CurrentSession()->SendReliableMessageOrdered(net::TryToAddDtoS2S{room, isAccepted, players});
    }
}

void GameHost::End(int32_t room) {
    const auto match = _matches.extract(room);
    if (!match || !IsConnected()) {
        return;
    }
    const net::CreateMatchRequestDtoS2S& request = match.mapped().request;
    if (match.mapped().port != 0) {
        CurrentSession()->SendReliableMessageOrdered(
            net::EndMatchResponceDtoS2S{request.MatchUid, room, DataOf(request)});
    } else {
        CurrentSession()->SendReliableMessageOrdered(
            net::CreateMatchResponceDtoS2S{request.MatchUid, 0, DataOf(request)});
    }
    SendCapacity();
}

void GameHost::SetReady(bool isReady) {
    if (std::exchange(_isReady, isReady) != isReady && IsConnected()) {
        SendCapacity();
    }
}

void GameHost::SendCapacity() {
    const size_t left = _settings.maxMatches - _matches.size();
    CurrentSession()->SendReliableMessageOrdered(
        net::GameServerServerInfoDtoS2C{.Status = _isReady ? static_cast<int32_t>(left) : HostNotReady,
                                        .SessionCount = static_cast<int32_t>(_matches.size())});
}

} // namespace server
