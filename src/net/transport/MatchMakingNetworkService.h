#pragma once

#include "game/modes/GameModes.h"
#include "game/online/NetworkHelper.h"
#include "net/transport/NetworkService.h"

namespace net {

class IMatchMakingNetworkService : public core::Implements<INetworkService> {
public:
    /// Raised with the game server's address, port and room. The player is still connected to the queue at this point.
    virtual core::Event<const std::string&, int32_t, int32_t, const MatchDataDto&>& MatchFound() = 0;
    /// Returns the latest status in the queue; nullopt until one has arrived over this connection.
    virtual const std::optional<MatchMakingPlayerInfoDtoS2C>& MakingPlayerInfo() const = 0;
    /// Returns the list of other players that was sent with the latest status; nullopt if there was none.
    virtual const std::optional<OthersDtoS2C>& Others() const = 0;
    virtual bool IsConnected() const = 0;
    /// Returns the queue's IP address. Needs a connection.
    virtual std::string RemoteAddress() const = 0;
    /// Sends the player's name and last match, so that the queue can bring the same players together again.
    virtual void Introduce(const CompanyDtoC2S& company) = 0;
    /// Joins the queue. Mode Unknown, sub-mode -1 and scene -1 mean any. Does nothing without a connection, like
    /// LeaveQueue.
    virtual void EnterQueue(game::EGameMode gameMode, game::EGameSubMode gameSubMode, game::EScene scene,
                            const std::string& playerId) = 0;
    virtual void LeaveQueue() = 0;
    /// Asks whether a match is still running. The answer raises MatchStatusReceived.
    virtual void AskForMatchStatus(int32_t roomId) = 0;
    virtual core::Event<GameRoomState>& MatchStatusReceived() = 0;
};

/// The player's connection to the matchmaking queue, which sends the address of a match. Any error ends the connection.
class MatchMakingNetworkService final : public core::Extends<NetworkService<IMatchMakingNetworkService>> {
public:
    MatchMakingNetworkService(Transport& transport, const game::NetworkSettings& settings)
        : Extends(transport, settings.MatchMakingApplication) {}

    core::Event<const std::string&, int32_t, int32_t, const MatchDataDto&>& MatchFound() override {
        return _matchFound;
    }
    const std::optional<MatchMakingPlayerInfoDtoS2C>& MakingPlayerInfo() const override { return _makingPlayerInfo; }
    const std::optional<OthersDtoS2C>& Others() const override { return _others; }
    bool IsConnected() const override { return AbstractNetwork::IsConnected(); }
    std::string RemoteAddress() const override { return CurrentSession()->GetConnection().RemoteAddress(); }
    void Introduce(const CompanyDtoC2S& company) override;
    void EnterQueue(game::EGameMode gameMode, game::EGameSubMode gameSubMode, game::EScene scene,
                    const std::string& playerId) override;
    void LeaveQueue() override;
    void AskForMatchStatus(int32_t roomId) override;
    core::Event<GameRoomState>& MatchStatusReceived() override { return _matchStatus; }

private:
    void OnConnected(Session& session) override;
    void OnDisconnected(const Session* session) override;
    void OnError(MorvanthNetworkErrors code, const std::string& text) override;

    void OnMatchFound(const MatchFoundDtoS2C& message);
    void OnOthers(const OthersDtoS2C& message) { _newOthers = message; }
    void OnPlayerInfo(const MatchMakingPlayerInfoDtoS2C& message);
    void OnMatchStatus(const PlayerReconnectMessageS2C& message);

    core::Event<const std::string&, int32_t, int32_t, const MatchDataDto&> _matchFound;
    core::Event<GameRoomState> _matchStatus;
    std::optional<MatchMakingPlayerInfoDtoS2C> _makingPlayerInfo;
    std::optional<OthersDtoS2C> _others;
    // Received since the last MatchMakingPlayerInfoDtoS2C; belongs to the next one.
    std::optional<OthersDtoS2C> _newOthers;
};

} // namespace net
