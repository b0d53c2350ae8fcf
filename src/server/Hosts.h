#pragma once

#include "net/transport/NetPeer.h"

namespace server {

/// The name by which servers greet each other.
constexpr const char* ServersApplication = "FracasServers";

/// What a host says in place of for how many more matches it has room, while it can't open any.
constexpr int32_t HostNotReady = -1;

/// Where a match is played.
struct Room {
    std::string address;
    int32_t port = 0;
    int32_t id = 0;
    net::MatchDataDto match;

    /// Where that player finds the room. What is played on this machine, is there for players of others, too.
    std::string AddressFor(const net::Session& player) const;
};

struct HostsSettings {
    std::string address = "127.0.0.1"; // where hosts register: nobody else's, unless that is wanted
    int32_t port = 0;
};

/// Servers that play matches, as the queue knows them. Each registers here, and says how many more matches it has room
/// for. Matches bear numbers of the queue.
class Hosts final {
public:
    Hosts(net::Transport& transport, const HostsSettings& settings);

    int32_t Port() const { return _server.Port(); }

    /// Asks the host with most room for a match to which so many are sent. Nothing when none has any.
    std::optional<int32_t> Ask(const net::MatchDataDto& match, size_t people);
    /// Whether some host would have room, but can't open a match now.
    bool IsAnyNotReady() const;
    /// Asks whether players may join a running match, all or none.
    void TryToAdd(int32_t match, const std::vector<int32_t>& players);

    void Update(float deltaSeconds);

    core::Event<int32_t, const Room&> Opened;                // the match
    core::Event<int32_t, const std::vector<int32_t>&> Added; // the match and the players
    /// The match has ended, also when the host can't play it, or has vanished.
    core::Event<int32_t> Ended;

private:
    struct Host {
        std::shared_ptr<net::Session> session;
        std::string address;
        int32_t port = 0; // of the matches that it opens next
        int32_t room = 0; // for so many matches
    };
    struct Match {
        std::shared_ptr<Host> host;
        int32_t room = 0;        // none until the host has answered
        float secondsToWait = 5; // for that answer
    };

    void OnConnected(const std::shared_ptr<net::Session>& session);
    void OnDisconnected(const net::Session& session);
    void OnCreated(const std::shared_ptr<Host>& host, const net::CreateMatchResponceDtoS2S& message);
    /// The match that is played there; none when the host has no such room.
    std::optional<int32_t> FindRoom(const Host& host, int32_t room) const;

    net::Server _server;
    std::vector<std::shared_ptr<Host>> _hosts;
    std::map<int32_t, Match> _matches;
    int32_t _lastMatch = 0;
    core::Lifetime _lifetime;
};

} // namespace server
