/*
 * Translates between the messages of a match server and the events and methods of
 * IGameNetworkService. OnConnected registers a handler for each kind of message on the new
 * session, and the handlers convert the messages where needed and raise the events. OnMatchInfo
 * has to come before the requests that carry _playerId, because it sets this id. Commands are sent
 * reliably and also kept for a short time, so that SendPlayerInput can repeat them.
 */
#include "net/session/GameNetworkService.h"

#include "net/protocol/RecordJson.h"
#include "net/sync/DebugCommandSerializer.h"

#include <algorithm>

namespace net {

using ProtocolExtensions::ToClient;
using ProtocolExtensions::ToDto;

void GameNetworkService::OnConnected(Session& session) {
    // Commands given on an earlier connection must not be repeated on this one.
    _recentCommands.clear();
    session.OnMessageReceived.Subscribe(core::Method<&GameNetworkService::OnMessage>(this));
    session.AddMessageHandler<MatchInfoDtoS2C>(core::Method<&GameNetworkService::OnMatchInfo>(this));
    session.AddMessageHandler<EnterPlayerInfoDtoS2C>(core::Method<&GameNetworkService::OnEnterPlayer>(this));
    session.AddMessageHandler<WorldStateDtoS2C>(core::Method<&GameNetworkService::OnWorldState>(this));
    session.AddMessageHandler<JsonDtoS2C>(core::Method<&GameNetworkService::OnWorldStateText>(this));
    session.AddMessageHandler<PlayerMatchStartDtoS2C>(core::Method<&GameNetworkService::OnGameStarted>(this));
    session.AddMessageHandler<PlayerReconnectMessageS2C>(core::Method<&GameNetworkService::OnReconnected>(this));
    session.AddMessageHandler<ProofDtoA2A>(core::Method<&GameNetworkService::OnProof>(this));
    session.AddMessageHandler<ApplyFirstStateDtoS2C>(core::Method<&GameNetworkService::OnFirstState>(this));
    session.AddMessageHandler<GameEndedMessageDtoS2C>(core::Method<&GameNetworkService::OnGameEnded>(this));
    // Expands the EntityRecord variant into one OnRecord handler per alternative, so a type added
    // to the variant is registered without a change here.
    [&]<class... TRecord>(std::type_identity<std::variant<TRecord...>>) {
        (session.AddMessageHandler<TRecord>(core::Method<&GameNetworkService::OnRecord<TRecord>>(this)), ...);
    }(std::type_identity<EntityRecord>());
}

void GameNetworkService::OnError(MorvanthNetworkErrors code, const std::string& text) {
    // A connection error isn't logged here, but like the others it still disconnects and reaches
    // the base class.
    if (code != MorvanthNetworkErrors::ConnectionError) {
        core::Logger::LogError("Network Error[{0}]: {1}", code, text);
    }
    if (IsConnected()) {
        Disconnect(); // first, because a listener may open a new connection
    }
    AbstractNetwork::OnError(code, text);
}

void GameNetworkService::OnMatchInfo(const MatchInfoDtoS2C& message) {
    try {
        players::MatchInfo match = ToClient(message);
        const auto own = std::ranges::find(match.Players, players::EPlayerType::Local, &players::PlayerInfo::Type);
        if (own == match.Players.end()) {
            throw core::InvalidOperationError("The server's player list does not contain this player.");
        }
        // Both ids are set before the event is raised, so that a listener can answer the server at
        // once with the right player id.
        match.OwnerId = _playerId = own->Id.Value;
        _gameInfo(match);
    } catch (const std::exception& error) {
        // Disconnects, because without a match there is nothing to wait for.
        OnError(MorvanthNetworkErrors::InvalidProtocolError, error.what());
    }
}

void GameNetworkService::OnEnterPlayer(const EnterPlayerInfoDtoS2C& message) {
    MainThreadScheduler::ScheduleOnMainThread([&] { _enterPlayer(ToClient(message)); });
}

void GameNetworkService::OnWorldState(const WorldStateDtoS2C& message) {
    MainThreadScheduler::ScheduleOnMainThread([&] { _worldState(ToClient(message)); });
}

void GameNetworkService::OnWorldStateText(const JsonDtoS2C& message) {
    MainThreadScheduler::ScheduleOnMainThread([&] {
        // Parsed first, so that a text that can't be read leaves _serverInfo unchanged. The status
        // is then stored before the event, and listeners already see the new one.
        const auto state = core::FromJson<WorldStateDtoS2C>(message.Message.value_or(""), "a world state");
        _serverInfo = message.GameServerServerInfo;
        _worldState(ToClient(state));
    });
}

void GameNetworkService::OnFirstState(const ApplyFirstStateDtoS2C& message) {
    MainThreadScheduler::ScheduleOnMainThread([&] { _firstState(message); });
}

void GameNetworkService::OnGameStarted(const PlayerMatchStartDtoS2C&) {
    MainThreadScheduler::ScheduleOnMainThread([&] { _gameStarted(); });
}

void GameNetworkService::OnGameEnded(const GameEndedMessageDtoS2C& message) {
    MainThreadScheduler::ScheduleOnMainThread([&] { _gameEnded(message); });
}

void GameNetworkService::OnReconnected(const PlayerReconnectMessageS2C& message) {
    MainThreadScheduler::ScheduleOnMainThread([&] { _reconnected(message.GameState); });
}

template <class TRecord>
void GameNetworkService::OnRecord(const TRecord& message) {
    // Wraps each type of record in the same variant, so listeners get all of them through one
    // event, in a form that TickOf accepts.
    MainThreadScheduler::ScheduleOnMainThread([&] { _record(EntityRecord(message)); });
}

int32_t GameNetworkService::GetRoundtripTime() const {
    // Converts seconds to milliseconds and drops the fraction: 0.0625 seconds give 62.
    return IsConnected() ? static_cast<int32_t>(CurrentSession()->GetConnection().LastRoundTripSeconds() * 1000) : 0;
}

void GameNetworkService::JoinMatch(int32_t roomId, const players::PlayerInfo& player, const std::string& proof) {
    if (!CurrentSession()) {
        return;
    }
    const JoinMatchDtoC2S request{roomId, ToDto(player)};
    // A new player has no proof to send, so nothing has to arrive before the request.
    if (proof.empty()) {
        CurrentSession()->SendReliableMessage(request);
    } else {
        // Sent in order: if the request arrived before the proof, the server would treat the player as new.
        CurrentSession()->SendReliableMessageOrdered(ProofDtoA2A{proof});
        CurrentSession()->SendReliableMessageOrdered(request);
    }
}

void GameNetworkService::SendReconnect(int32_t roomId) {
    if (CurrentSession()) {
        CurrentSession()->SendReliableMessageOrdered(_proof);
        CurrentSession()->SendReliableMessage(PlayerReconnectMessageC2S{roomId, _playerId});
    }
}

// Reports the loaded map and then requests a full state. The event is raised even without a
// session, because it concerns this device and not the server.
void GameNetworkService::SendMatchLoaded() {
    if (CurrentSession()) {
        CurrentSession()->SendReliableMessageOrdered(PlayerMatchLoadedDtoC2S());
    }
    SendApplyFirstState(false);
    _gameSceneLoaded();
}

void GameNetworkService::SendApplyFirstState(bool isReceived) {
    if (CurrentSession()) {
        // The same message type serves as request and confirmation, and only IsReceived tells them
        // apart. The player id is 0 until OnMatchInfo has set it.
        CurrentSession()->SendReliableMessage(ApplyFirstStateDtoS2C{.PlayerId = _playerId, .IsReceived = isReceived});
    }
}

void GameNetworkService::SendPlayerInput(int32_t timeStamp, core::EntityId playerId,
                                         const std::optional<PlayerInputDto>& input,
                                         const std::optional<PlayerClientDataDto>& data) {
    if (CurrentSession()) {
        // Recent commands are repeated only alongside input that brings no command of its own.
        // They go out before the new input.
        if (!input || !input->InputCommand) {
            RepeatCommands(timeStamp);
        }
        CurrentSession()->SendMessage(PlayerInputMessageDtoC2S{playerId.Value, timeStamp, input, data});
    }
}

/// Sends the latest commands again. If one has been lost, it would otherwise take longer than a round trip until the
/// network library resends it, and all later commands would have to wait for it.
void GameNetworkService::RepeatCommands(int32_t now) {
    // The limit itself still counts: at time 1000, a command from 900 is sent again, and one from
    // 899 is dropped.
    constexpr int64_t Milliseconds = 100;
    std::erase_if(_recentCommands, [now](const PlayerInputMessageDtoC2S& command) {
        // The absolute value also removes commands from before a reset. With a command from 90000
        // and a clock at 20, the plain difference of -89980 would keep it. The 64-bit subtraction
        // can't overflow.
        return std::abs(int64_t{now} - command.TimeStamp) > Milliseconds; // the clock is reset when the match starts
    });
    for (const PlayerInputMessageDtoC2S& command : _recentCommands) {
        // Sent unreliably, so a lost copy holds up nothing. Each copy keeps the CommandNumber of
        // the first one, which marks them as the same command.
        CurrentSession()->SendMessage(command);
    }
}

void GameNetworkService::SendPlayerInputRudp(int32_t timeStamp, core::EntityId playerId, const PlayerInputDto& input,
                                             const std::optional<PlayerClientDataDto>& data) {
    if (CurrentSession()) {
        PlayerInputMessageDtoC2S message{playerId.Value, timeStamp, input, data};
        // View offsets get no number and aren't repeated, but they still go out reliably below, in
        // order with the commands.
        if (input.InputCommand != static_cast<int32_t>(players::EInputCommand::SetViewOffset)) {
            // The camera may move in every frame, and only its latest position counts.
            message.CommandNumber = ++_lastCommand;
            // Stored after the number is set, because the repeated copies must carry it too.
            _recentCommands.push_back(message);
        }
        // Commands must arrive in order: if a reload overtook the shot before it, the shot would cancel the reload.
        CurrentSession()->SendReliableMessageOrdered(message);
    }
}

void GameNetworkService::SendDebugCommand(const match::DebugCommand& command) {
    if (CurrentSession()) {
        // Uses the ordered channel, so that debug commands take effect in the order in which they
        // were entered.
        CurrentSession()->SendReliableMessageOrdered(DebugCommandSerializer::Serialize(command));
    }
}

} // namespace net
