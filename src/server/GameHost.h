#pragma once

#include "net/transport/NetworkService.h"
#include "server/Hosts.h"

namespace server {

struct GameHostSettings {
    std::string queueAddress = "127.0.0.1"; // where hosts register
    int32_t queuePort = 0;
    std::string address; // where players find its matches; empty for the one from which the queue hears of it
    int32_t port = 0;    // of the first match; the others have the next ones
    size_t mostMatches = 20;
    bool isForTesters = false;
};

/// Has rooms for matches, which the queue's players are sent to. It registers there, again and again when the queue is
/// gone or not there yet, and tells why it can't. Its matches go on meanwhile, and are named to the queue then. Who
/// plays them listens to its events.
class GameHost final : public net::AbstractNetwork {
public:
    GameHost(net::Transport& transport, const GameHostSettings& settings);

    /// A match is wanted in that room.
    core::Event<int32_t, const net::CreateMatchRequestDtoS2S&> Wanted;
    /// Opens a room: its players may come, to that port.
    void Open(int32_t room, int32_t port);
    /// The room's match is over, or can't be played.
    void End(int32_t room);
    /// Whether another match could begin. While none can, the queue asks others, or tells its players.
    void SetReady(bool isReady);

    /// Whether those players may join the room's running match. They are named as in "7,8,9".
    core::Event<int32_t, const std::string&> Asked;
    void Answer(int32_t room, const std::string& players, bool isWelcome);

private:
    void OnConnected(net::Session& session) override;
    void OnDisconnected(const net::Session* session) override;
    void OnError(net::MorvanthNetworkErrors code, const std::string& text) override;

    void OnWanted(const net::CreateMatchRequestDtoS2S& message);
    void OnTryToAdd(const net::TryToAddDtoS2S& message);
    void SendOpened(int32_t room) const;
    void SendCapacity();
    void Call();
    void CallLater();

    core::Scheduler& _scheduler;
    GameHostSettings _settings;
    struct Match {
        net::CreateMatchRequestDtoS2S wanted;
        int32_t port = 0; // once it is open
    };
    std::map<int32_t, Match> _matches; // by their rooms
    bool _isReady = true;
    std::string _fault; // of the line, as was told last
    core::Lifetime _nextCall;
};

} // namespace server
