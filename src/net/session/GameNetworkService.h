#pragma once

#include "game/modes/GameModeEvents.h"
#include "game/online/NetworkHelper.h"
#include "match/DebugCommands.h"
#include "net/sync/Conversions.h"
#include "net/sync/RemoteEventsSender.h"
#include "net/sync/WorldState.h"
#include "net/transport/NetworkService.h"

namespace net {

/// The connection to the server that runs the match. Without a connection, nothing is sent.
class IGameNetworkService : public core::Implements<INetworkService> {
public:
    /// Raised when the player has joined a match. The OwnerId of the MatchInfo is the local player's id.
    virtual core::Event<const players::MatchInfo&>& GameInfoReceived() = 0;
    /// Raised when another player has joined the running match.
    virtual core::Event<const players::EnterPlayerInfo&>& EnterPlayerInfoReceived() = 0;
    virtual core::Event<const WorldState&>& WorldStateReceived() = 0;
    /// Raised with the answer to SendApplyFirstState.
    virtual core::Event<const ApplyFirstStateDtoS2C&>& ApplyFirstStateReceived() = 0;
    /// Raised for each update between world states, in order.
    virtual core::Event<const EntityRecord&>& RecordReceived() = 0;
    /// Raised for every message, before it is processed.
    virtual core::Event<const BaseMessageDto&>& OnMessageReceived() = 0;
    virtual core::Event<>& GameStarted() = 0;
    /// Raised with the result of the match. After it, only the match's last state arrives.
    virtual core::Event<const GameEndedMessageDtoS2C&>& GameEnded() = 0;
    /// Raised with the server's answer to a returning player.
    virtual core::Event<GameRoomState>& Reconnected() = 0;
    /// Raised when this device has loaded the map.
    virtual core::Event<>& OnGameSceneLoaded() = 0;

    virtual bool IsConnected() const = 0;
    /// Returns the latest status that the server has sent about itself.
    virtual std::optional<GameServerServerInfoDtoS2C>& GameServerServerInfo() = 0;
    /// Returns the latest round-trip time in milliseconds; 0 without a connection.
    virtual int32_t GetRoundtripTime() const = 0;
    virtual Traffic GetTraffic() const = 0;
    /// Returns the latest session, or null if there has been none.
    virtual std::shared_ptr<Session> GetSession() const = 0;

    /// Asks for a slot in the match. `proof` identifies a player who already had a slot there in an earlier run of the
    /// program. It is empty for new players.
    virtual void JoinMatch(int32_t roomId, const players::PlayerInfo& player, const std::string& proof) = 0;
    /// Returns the proof that the match has sent to this player. It identifies the player if they rejoin.
    virtual std::string Proof() const = 0;
    /// Ends the connection as if it had been lost, so that the server keeps the player's slot.
    virtual void Abandon() = 0;
    /// Asks for the player's slot again after the connection has been lost.
    virtual void SendReconnect(int32_t roomId) = 0;
    virtual void SendMatchLoaded() = 0;
    /// Requests a full state, or confirms that it has arrived.
    virtual void SendApplyFirstState(bool isReceived) = 0;
    /// Sends the player's movement and view direction, or an attack. The message may get lost.
    virtual void SendPlayerInput(int32_t timeStamp, core::EntityId playerId, const std::optional<PlayerInputDto>& input,
                                 const std::optional<PlayerClientDataDto>& data) = 0;
    /// Sends a command. All commands arrive, in order.
    virtual void SendPlayerInputRudp(int32_t timeStamp, core::EntityId playerId, const PlayerInputDto& input,
                                     const std::optional<PlayerClientDataDto>& data) = 0;
    /// Sends a debug command. Only test servers execute them.
    virtual void SendDebugCommand(const match::DebugCommand& command) = 0;
};

/// Connects to match servers. The same object serves all matches, and each match has its own connection.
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
    void Abandon() override { DisconnectSilently(); }
    void SendReconnect(int32_t roomId) override;
    void SendMatchLoaded() override;
    void SendApplyFirstState(bool isReceived) override;
    void SendPlayerInput(int32_t timeStamp, core::EntityId playerId, const std::optional<PlayerInputDto>& input,
                         const std::optional<PlayerClientDataDto>& data) override;
    void SendPlayerInputRudp(int32_t timeStamp, core::EntityId playerId, const PlayerInputDto& input,
                             const std::optional<PlayerClientDataDto>& data) override;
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
    int32_t _playerId = 0; // the local player in the latest match
    ProofDtoA2A _proof;    // identifies the local player when reconnecting
};

} // namespace net
