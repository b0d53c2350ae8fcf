#pragma once

#include "game/modes/GameModes.h"
#include "game/online/NetworkHelper.h"
#include "net/transport/NetworkService.h"

namespace net {

class IMatchMakingNetworkService : public core::Implements<INetworkService> {
public:
    /// Called with the game server's address, port and room. The player is still connected to the queue's server then.
    virtual core::Event<const std::string&, int32_t, int32_t, const MatchDataDto&>& MatchFound() = 0;
    /// How the waiting goes; nothing before the connection's first report.
    virtual const std::optional<MatchMakingPlayerInfoDtoS2C>& MakingPlayerInfo() const = 0;
    /// Who plays something else while the player waits alone; nothing while nobody does.
    virtual const std::optional<OthersDtoS2C>& Others() const = 0;
    virtual bool IsConnected() const = 0;
    /// Tells who comes, for those who know the player from the last match.
    virtual void Introduce(const CompanyDtoC2S& company) = 0;
    /// Mode Unknown, sub-mode and scene -1 mean any. Does nothing without a connection, like the next.
    virtual void EnterQueue(game::EGameMode gameMode, game::EGameSubMode gameSubMode, game::EScene scene,
                            const std::string& playerId) = 0;
    virtual void LeaveQueue() = 0;
};

/// The player's way into online matches: stands in the queue and hears where the match is. Any error ends the
/// connection.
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
    void Introduce(const CompanyDtoC2S& company) override;
    void EnterQueue(game::EGameMode gameMode, game::EGameSubMode gameSubMode, game::EScene scene,
                    const std::string& playerId) override;
    void LeaveQueue() override;

private:
    void OnConnected(Session& session) override;
    void OnDisconnected(const Session* session) override;
    void OnError(MorvanthNetworkErrors code, const std::string& text) override;

    void OnMatchFound(const MatchFoundDtoS2C& message);
    void OnOthers(const OthersDtoS2C& message) { _newOthers = message; }
    void OnPlayerInfo(const MatchMakingPlayerInfoDtoS2C& message);

    core::Event<const std::string&, int32_t, int32_t, const MatchDataDto&> _matchFound;
    std::optional<MatchMakingPlayerInfoDtoS2C> _makingPlayerInfo;
    std::optional<OthersDtoS2C> _others;
    std::optional<OthersDtoS2C> _newOthers; // until the report that they belong to
};

} // namespace net
