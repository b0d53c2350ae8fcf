/*
 * Takes the client through a network match: connecting, joining, loading the scene, reporting that
 * it is loaded, and starting when the server says so. CreateNetworkGame and ReturnToMatch store
 * the target and connect; from then on, the server's events drive everything. `_step` records how
 * far the match has got, and decides whether a new connection joins or resumes. The storage and
 * the ticket are optional and may be null.
 */
#include "net/session/NetworkGameCreator.h"

#include <boost/uuid/uuid_generators.hpp>
#include <boost/uuid/uuid_io.hpp>

namespace net {

NetworkGameCreator::NetworkGameCreator(IGameNetworkService& server, match::INetworkStarter& starter,
                                       const ILocalPlayerIdentity& player, game::IGameModeSettingsStorage* storage,
                                       StoredTicket* ticket)
    : _server(server),
      _starter(starter),
      _player(player),
      _storage(storage),
      _ticket(ticket),
      _playerId(boost::uuids::to_string(boost::uuids::random_generator()())) {
    server.Error().Subscribe(_lifetime, [this](MorvanthNetworkErrors code, const std::string& text) {
        // Stored before OnError is raised, so that listeners already find this error as the last
        // one.
        _lastError = {code, text};
        if (std::exchange(_isTooLate, false)) { // the match was over, and its result was no longer available
            core::Logger::LogError("Reconnection failed ! Game ended or room not found.");
        }
        OnError(code, text);
    });
    // Raised for ordinary states as well as the first one, so listeners must expect it many times
    // per match.
    server.WorldStateReceived().Subscribe(_lifetime, [this] { WorldSynced(); });
    server.ApplyFirstStateReceived().Subscribe(_lifetime, [this] { WorldSynced(); });
    server.Connected().Subscribe(_lifetime, [this] { OnConnected(); });
    server.GameInfoReceived().Subscribe(_lifetime, [this](const players::MatchInfo& match) { OnMatchInfo(match); });
    server.EnterPlayerInfoReceived().Subscribe(
        _lifetime, [this](const players::EnterPlayerInfo& entered) { Count(entered.NewPlayer); });
    server.GameStarted().Subscribe(_lifetime, [this] {
        core::Logger::Log("Match Started message received. Start match on Client.");
        _starter.StartMatch();
    });
    server.Disconnected().Subscribe(_lifetime, [this] {
        _isConnected = false;
        Disconnected();
    });
    server.Reconnected().Subscribe(_lifetime, [this](GameRoomState state) { OnReconnected(state); });
    core::Logger::Log("NetworkGameCreator Created GUID {0}", _playerId);
}

void NetworkGameCreator::CreateNetworkGame(const std::string& address, int32_t port, int32_t roomId,
                                           const std::string& proof) {
    _address = address;
    _port = port;
    _roomId = roomId;
    _proof = proof;
    // Makes OnConnected send a join request with the proof, even if an earlier match had got as
    // far as Loaded. Returning with a ticket takes this path too.
    _step = EStep::Joining;
    Connect();
}

bool NetworkGameCreator::HasTicket(const QueueAddress& queue) const {
    const ReconnectTicket ticket = Ticket();
    return !ticket.Proof.empty() && ticket.Queue == queue.Name && ticket.QueuePort == queue.Port;
}

void NetworkGameCreator::DeleteTicket() {
    if (_ticket) {
        _ticket->Set({});
    }
}

void NetworkGameCreator::ReturnToMatch(const QueueAddress& queue) {
    const ReconnectTicket ticket = Ticket();
    // Players may reach the same server at another address than before, e.g. at home and elsewhere.
    const std::string& address = ticket.Address == ticket.Queue ? queue.Name : ticket.Address;
    // Must come before the match info arrives, because OnMatchInfo writes this queue into the new
    // ticket.
    SetQueue(queue);
    CreateNetworkGame(address, ticket.Port, ticket.RoomId, ticket.Proof);
}

void NetworkGameCreator::Reconnect(float pauseSeconds) {
    // Leaves `_step` alone: a connection lost while joining joins again, and one lost during or
    // after loading resumes with SendReconnect.
    Connect(pauseSeconds);
}

void NetworkGameCreator::Connect(float pauseSeconds) {
    // Clears what the previous connection reported; otherwise a new match could inherit
    // `_isReturning` and keep an old score.
    _isConnected = _isReturning = _isTooLate = false;
    _server.Reconnect(pauseSeconds); // doesn't connect yet: makes Connect wait first, and report every failure
    _server.Connect(_address, _port);
}

void NetworkGameCreator::Disconnect() {
    _isConnected = false;
    _server.Disconnect();
}

void NetworkGameCreator::OnConnected() {
    _isConnected = true;
    if (_step == EStep::Joining) {
        core::Logger::Log("Connected to Game Server. Send Join Match");
        _server.JoinMatch(_roomId, _player.Info(), _proof);
    } else {
        _server.SendReconnect(_roomId);
    }
    Connected();
}

void NetworkGameCreator::OnMatchInfo(const players::MatchInfo& match) {
    core::Logger::Log("Match info received. Scene {0} loading...", match.Scene);
    _step = EStep::Loading;
    _playedRoomId = _roomId;
    // Saved before the scene loads, so that the player can also return to a match that was
    // interrupted while loading.
    if (_ticket) {
        _ticket->Set({_queue.Name, _queue.Port, _address, _port, _roomId, _server.Proof()});
    }
    // The list is complete for this match, so players of an earlier one must not remain in the
    // count that Company reports.
    _areHuman.Clear();
    std::ranges::for_each(match.Players, [this](const players::PlayerInfo& player) { Count(player); });
    if (_storage) {
        _storage->SetGameMode(match.GameMode, match.GameSubMode, match.OwnerId);
    }
    players::MatchInfo replicated = match;
    replicated.GameplayType = game::EGameplayType::Network;
    replicated.IsReplicated = true;
    // True only if the server has confirmed a reconnection on this connection before sending the
    // match info.
    replicated.KeepsScore = _isReturning;
    _starter.SwitchForNetwork(replicated, [this] {
        core::Logger::Log("Scene loaded. Send match start request.");
        // Set only now, so that a reconnection during loading doesn't report a scene that isn't
        // ready. OnReconnected skips the message until then, and this callback sends it.
        _step = EStep::Loaded;
        _server.SendMatchLoaded();
    });
}

CompanyDtoC2S NetworkGameCreator::Company() const {
    int32_t people = 0;
    for (const auto& [player, isPerson] : _areHuman) {
        people += isPerson;
    }
    return {_player.Info().Name, _playedRoomId, people};
}

void NetworkGameCreator::OnReconnected(GameRoomState state) {
    _isReturning = true;
    // Only remembered here: the Error handler logs the failed return if an error follows, and
    // clears the flag.
    _isTooLate = state == GameRoomState::Ended;
    if (!_isTooLate && _step == EStep::Loaded) {
        _server.SendMatchLoaded(); // the first message may have been lost with the connection
    }
}

} // namespace net
