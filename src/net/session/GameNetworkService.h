#pragma once

#include "game/modes/GameModeEvents.h"
#include "game/online/NetworkHelper.h"
#include "match/DebugCommands.h"
#include "net/sync/Conversions.h"
#include "net/sync/RemoteEventsSender.h"
#include "net/sync/WorldState.h"
#include "net/transport/NetworkService.h"

namespace net {

/// The player's line to the server that plays the match. What it sends does nothing without a connection.
class IGameNetworkService : public core::Implements<INetworkService> {
public:
    /// The match that the player has joined. Its owner is the player of this device.
    virtual core::Event<const players::MatchInfo&>& GameInfoReceived() = 0;
    /// Somebody has joined the running match.
    virtual core::Event<const players::EnterPlayerInfo&>& EnterPlayerInfoReceived() = 0;
    virtual core::Event<const WorldState&>& WorldStateReceived() = 0;
    /// The answer to SendApplyFirstState.
    virtual core::Event<const ApplyFirstStateDtoS2C&>& ApplyFirstStateReceived() = 0;
    /// What is told between world states, in its order.
    virtual core::Event<const EntityRecord&>& RecordReceived() = 0;
    /// Every message, before anything else is made of it.
    virtual core::Event<const BaseMessageDto&>& OnMessageReceived() = 0;
    virtual core::Event<>& GameStarted() = 0;
    /// How the match ended. Nothing follows but its last state.
    virtual core::Event<const GameEndedMessageDtoS2C&>& GameEnded() = 0;
    /// The server's answer to who comes back.
    virtual core::Event<GameRoomState>& Reconnected() = 0;
    /// The map is there on this device.
    virtual core::Event<>& OnGameSceneLoaded() = 0;

    virtual bool IsConnected() const = 0;
    /// What the server told last of itself.
    virtual std::optional<GameServerServerInfoDtoS2C>& GameServerServerInfo() = 0;
    /// Milliseconds, as measured last; 0 without a connection.
    virtual int32_t GetRoundtripTime() const = 0;
    virtual Traffic GetTraffic() const = 0;
    /// The latest; null before the first.
    virtual std::shared_ptr<Session> GetSession() const = 0;

    /// Asks for a place, or for the own one by its proof: who shows that has been there before, by another start of the
    /// program. Without a proof it is empty.
    virtual void JoinMatch(int32_t roomId, const players::PlayerInfo& player, const std::string& proof) = 0;
    /// The proof of the own place, as the match has told it.
    virtual std::string Proof() const = 0;
    /// Asks for the place back that was lost with the line.
    virtual void SendReconnect(int32_t roomId) = 0;
    virtual void SendMatchLoaded() = 0;
    /// Asks for a full state, or says that it has arrived.
    virtual void SendApplyFirstState(bool isReceived) = 0;
    /// How the player moves and looks; it may get lost.
    virtual void SendPlayerInput(int32_t timeStamp, core::EntityId playerId, const std::optional<PlayerInputDto>& input,
                                 const std::optional<PlayerClientDataDto>& data) = 0;
    /// A command. All of them arrive, in their order.
    virtual void SendPlayerInputRudp(int32_t timeStamp, core::EntityId playerId, const PlayerInputDto& input) = 0;
    /// Sends what a tester does, which only servers for testers do.
    virtual void SendDebugCommand(const match::DebugCommand& command) = 0;
};

/// Lives as long as the program; each match has a connection of its own.
class GameNetworkService final : public core::Extends<NetworkService<IGameNetworkService>> {
public:
    GameNetworkService(Transport& transport, const game::NetworkSettings& settings)
        : Extends(transport, settings.GameApplication) {}

    core::Event<const players::MatchInfo&>& GameInfoReceived() override { return _gameInfo; }
    core::Event<const players::EnterPlayerInfo&>& EnterPlayerInfoReceived() override { return _enterPlayer; }
    core::Event<const WorldState&>& WorldStateReceived() override { return _worldState; }
    core::Event<const ApplyFirstStateDtoS2C&>& ApplyFirstStateReceived() override { return _firstState; }
    core::Event<const EntityRecord&>& RecordReceived() override { return _record; }
    core::Event<const BaseMessageDto&>& OnMessageReceived() override { return _message; }
    core::Event<>& GameStarted() override { return _gameStarted; }
    core::Event<const GameEndedMessageDtoS2C&>& GameEnded() override { return _gameEnded; }
    core::Event<GameRoomState>& Reconnected() override { return _reconnected; }
    core::Event<>& OnGameSceneLoaded() override { return _gameSceneLoaded; }

    bool IsConnected() const override { return AbstractNetwork::IsConnected(); }
    std::optional<GameServerServerInfoDtoS2C>& GameServerServerInfo() override { return _serverInfo; }
    int32_t GetRoundtripTime() const override;
    Traffic GetTraffic() const override { return AbstractNetwork::GetTraffic(); }
    std::shared_ptr<Session> GetSession() const override { return CurrentSession(); }

    void JoinMatch(int32_t roomId, const players::PlayerInfo& player, const std::string& proof) override;
    std::string Proof() const override { return _proof.Proof.value_or(""); }
    void SendReconnect(int32_t roomId) override;
    void SendMatchLoaded() override;
    void SendApplyFirstState(bool isReceived) override;
    void SendPlayerInput(int32_t timeStamp, core::EntityId playerId, const std::optional<PlayerInputDto>& input,
                         const std::optional<PlayerClientDataDto>& data) override;
    void SendPlayerInputRudp(int32_t timeStamp, core::EntityId playerId, const PlayerInputDto& input) override;
    void SendDebugCommand(const match::DebugCommand& command) override;

private:
    void OnConnected(Session& session) override;
    void OnError(MorvanthNetworkErrors code, const std::string& text) override;

    void OnMessage(const BaseMessageDto& message) { _message(message); }
    void OnMatchInfo(const MatchInfoDtoS2C& message);
    void OnEnterPlayer(const EnterPlayerInfoDtoS2C& message);
    void OnWorldState(const WorldStateDtoS2C& message);
    void OnWorldStateText(const JsonDtoS2C& message);
    void OnFirstState(const ApplyFirstStateDtoS2C& message);
    void OnGameStarted(const PlayerMatchStartDtoS2C& message);
    void OnGameEnded(const GameEndedMessageDtoS2C& message);
    void OnReconnected(const PlayerReconnectMessageS2C& message);
    void OnProof(const ProofDtoA2A& message) { _proof = message; }
    template <class TRecord>
    void OnRecord(const TRecord& message);

    core::Event<const players::MatchInfo&> _gameInfo;
    core::Event<const players::EnterPlayerInfo&> _enterPlayer;
    core::Event<const WorldState&> _worldState;
    core::Event<const ApplyFirstStateDtoS2C&> _firstState;
    core::Event<const EntityRecord&> _record;
    core::Event<const BaseMessageDto&> _message;
    core::Event<> _gameStarted;
    core::Event<const GameEndedMessageDtoS2C&> _gameEnded;
    core::Event<GameRoomState> _reconnected;
    core::Event<> _gameSceneLoaded;
    std::optional<GameServerServerInfoDtoS2C> _serverInfo;
    int32_t _playerId = 0; // the own one's, in the latest match
    ProofDtoA2A _proof;    // of being that one
};

} // namespace net
