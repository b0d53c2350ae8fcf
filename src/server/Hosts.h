#pragma once

#include "net/transport/NetPeer.h"

#include <set>

namespace server {

/// The application name that servers send when they connect to each other.
constexpr const char* ServersApplication = "FracasServers";

/// Reported by a host instead of its number of free rooms while it can't open any match, e.g. because all ports are in
/// use. A full host reports 0.
constexpr int32_t HostNotReady = -1;

/// The address of a match.
struct Room {
    std::string address;
    int32_t port = 0;
    int32_t id = 0;
    net::MatchDataDto match;

    /// Returns nullopt if the room is on this machine, which may not know its public address. Players then use the
    /// address at which they have reached the queue.
    net::Text AddressForPlayers() const;
};

struct HostsSettings {
    std::string address = "127.0.0.1"; // address to listen on; by default only hosts on this machine can register
    int32_t port = 0;
    std::string key; // needed by all hosts; if empty, only those on this machine can register
};

/// The servers that host matches, as seen by the queue. Each registers here and reports how many more matches it can
/// host. Match ids are assigned here, room ids by the hosts.
class Hosts final {
public:
    Hosts(net::Transport& transport, const HostsSettings& settings);

    int32_t Port() const { return _server.Port(); }

    /// Requests a match for this many players from the host with the most free rooms. Returns the match id, or nullopt
    /// if no host has a free room.
    std::optional<int32_t> RequestMatch(const net::MatchDataDto& match, size_t people);
    /// Whether any host has reported HostNotReady. Full hosts don't count.
    bool HasUnreadyHost() const;
    /// Asks whether players may join a running match. The host accepts all of them or none.
    void TryToAdd(int32_t match, const std::vector<int32_t>& players);
    /// Whether the host of this room has stopped responding without closing the connection. Its match may still be
    /// running.
    bool IsSilent(int32_t room) const { return _silentRooms.contains(room); }

    void Update(float deltaSeconds);

    core::Event<int32_t, const Room&> Opened;                // match id, address
    core::Event<int32_t, const std::vector<int32_t>&> Added; // match id, player ids
    /// Raised when a match has ended, failed to start, or lost its host.
    core::Event<int32_t> Ended;

private:
    struct Host {
        std::shared_ptr<net::Session> session;
        std::string address;
        int32_t port = 0; // of its latest match, reported before the match opens
        int32_t room = 0; // number of matches it can still take, or HostNotReady
    };
    struct Match {
        std::shared_ptr<Host> host;
        int32_t room = 0;        // room id; 0 until the host has answered
        float secondsToWait = 5; // for the host's answer
    };

    void OnConnected(const std::shared_ptr<net::Session>& session);
    /// Lets the server at the other end register as a host. Until then, all of its messages are ignored.
    void Accept(const std::shared_ptr<net::Session>& session);
    void Refuse(net::Session& session);
    void OnDisconnected(const net::Session& session, const std::string& reason);
    void OnCreated(const std::shared_ptr<Host>& host, const net::CreateMatchResponceDtoS2S& message);
    /// Whether a running match that a host reports can be added. False if the match was silent for so long that it
    /// counts as over: its players have been paid, and mustn't join it again.
    bool CanReturn(int32_t room) const;
    /// Returns the id of the match in this room, or nullopt if there is none.
    std::optional<int32_t> FindRoom(const Host& host, int32_t room) const;

    net::Server _server;
    std::string _key;
    std::set<std::string> _refused; // addresses whose refusal has been logged
    std::vector<std::shared_ptr<Host>> _hosts;
    std::map<int32_t, Match> _matches;
    std::set<int32_t> _silentRooms; // ids of rooms whose host has stopped responding
    bool _isNew = true;             // whether hosts may report matches from before this queue was started
    int32_t _lastMatch = 0;
    core::Lifetime _lifetime;
};

} // namespace server
