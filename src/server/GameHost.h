#pragma once

#include "net/transport/NetworkService.h"
#include "server/Hosts.h"

namespace server {

struct GameHostSettings {
    std::string queueAddress = "127.0.0.1"; // where hosts register
    int32_t queuePort = 0;
    std::string address; // public address of its matches; empty: the address that the queue sees
    int32_t port = 0;    // of the first match; later ones use the next ports
    size_t maxMatches = 20;
    bool isForTesters = false;
    std::filesystem::path keyFile; // the queue's key, or a copy of it
};

/// Offers rooms for matches to the queue, which sends players to them. While the queue is unreachable, the host keeps
/// trying to register and logs the reason; running matches continue and are reported once the queue is back.
/// Subscribers to the host's events run the matches.
class GameHost final : public net::AbstractNetwork {
public:
    GameHost(net::Transport& transport, const GameHostSettings& settings);

    /// Raised when the queue requests a match, which gets the given room id.
    core::Event<int32_t, const net::CreateMatchRequestDtoS2S&> MatchRequested;
    /// Reports that the room accepts players at this port.
    void Open(int32_t room, int32_t port);
    /// Reports that the room's match is over, or can't be played.
    void End(int32_t room);
    /// Sets whether another match could start. While none can, the queue asks other hosts, or tells its players that no
    /// port is free.
    void SetReady(bool isReady);

    /// Raised when the queue asks whether players may join the room's running match. The second argument lists their
    /// ids, separated by commas, e.g. "7,8,9".
    core::Event<int32_t, const std::string&> JoinRequested;
    void AnswerJoin(int32_t room, const std::string& players, bool isAccepted);

private:
    void OnConnected(net::Session& session) override;
    void OnDisconnected(const net::Session* session) override;
    void OnError(net::MorvanthNetworkErrors code, const std::string& text) override;

    void OnChallenge(const net::ChallengeDtoS2S& message);
    void OnAccepted(const net::AcceptedDtoS2S& message);
    void OnMatchRequested(const net::CreateMatchRequestDtoS2S& message);
    void OnTryToAdd(const net::TryToAddDtoS2S& message);
    void SendOpened(int32_t room) const;
    void SendCapacity();
    void Register();
    void RegisterLater(float seconds = 0.5f);

    core::Scheduler& _scheduler;
    GameHostSettings _settings;
    struct Match {
        net::CreateMatchRequestDtoS2S request;
        int32_t port = 0; // 0 until the room is open
    };
    std::map<int32_t, Match> _matches; // by room id
    bool _isReady = true;
    std::string _fault; // the last connection error that was logged
    core::Lifetime _retry;
};

} // namespace server
