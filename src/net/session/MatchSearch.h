#pragma once

#include "net/session/ReconnectionController.h"
#include "net/transport/MatchMakingNetworkService.h"

namespace net {

/// What somebody wants to play, and where to ask for it.
struct MatchWish {
    std::string Address;
    int32_t Port = 0;
    game::EGameMode GameMode = game::EGameMode::Deathmatch;
    game::EGameSubMode GameSubMode = game::EGameSubMode::DeathmatchCore;
    std::optional<game::EScene> Scene; // none: any
    bool IsPredicted = true;           // the own player moves at once
};

/// Asks a server for a match, and leads into it.
class MatchSearch final : public core::Implements<core::IDisposable> {
public:
    MatchSearch(IMatchMakingNetworkService& queue, NetworkGameCreator& creator,
                game::IReconnectionController& connection, game::NetworkSettings& settings);

    /// Told why there is no match.
    core::Event<MorvanthNetworkErrors, const std::string&> Failed;

    void Start(const MatchWish& wish);
    /// Until there is a match, or none.
    bool IsSearching() const { return _isSearching; }
    /// Why there was none; empty until then.
    const std::string& Reason() const { return _reason; }
    /// Also the way into a match that was found.
    void Stop();
    /// How the waiting goes; null before one is in the queue, and when the match is found.
    const MatchMakingPlayerInfoDtoS2C* Place() const;
    /// What was found goes on.
    void Dispose() override { _lifetime.End(); }

private:
    void OnConnected();
    void OnFound(const std::string& address, int32_t port, int32_t room);
    void Fail(MorvanthNetworkErrors kind, const std::string& reason);

    IMatchMakingNetworkService& _queue;
    NetworkGameCreator& _creator;
    game::NetworkSettings& _settings;
    MatchWish _wish;
    bool _isSearching = false;
    bool _isFound = false;
    std::string _fault; // the last one
    std::string _reason;
    core::Lifetime _lifetime;
};

} // namespace net
