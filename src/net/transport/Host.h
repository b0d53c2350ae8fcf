#pragma once

#include "net/transport/Compressor.h"
#include "net/transport/Transport.h"

#include <string_view>
#include <vector>

struct _ENetHost;
struct _ENetPeer;
struct _ENetEvent;

namespace net {

class Host;

/// One end of a connection, as the network thread sees it.
struct Link {
    using Time = std::chrono::steady_clock::time_point;

    enum class EStep {
        Greeting, // until the server has accepted the client's application name
        Open,
        Leaving // until the other end has received the reason
    };

    Host* host;
    _ENetPeer* peer;
    bool isClient;
    Time since{}; // when `step` last changed
    EStep step = EStep::Greeting;
    std::shared_ptr<Connection> connection; // null until the greeting is complete
    bool isProtected = false;               // protected from being closed in favour of new connections
    Time lastReceived{};
    Time lastPing{};
    Time due{};                     // earliest time to handle the newest message
    size_t unacknowledgedBytes = 0; // memory used by messages that have been sent but not yet acknowledged
    uint32_t acknowledged = 0; // when the library last received an acknowledgement, in milliseconds on its own clock
    std::string reason{};      // received from the other end
};

/// A socket with its connections, as the network thread sees it. A connecting client first sends the name of its
/// application. The server sends nothing until it has checked the name, and refuses the connection if it expected
/// another one. So any message from the server, except the reason for a refusal, tells the client that the name was
/// accepted.
class Host final {
public:
    /// Throws if the port isn't available.
    Host(std::shared_ptr<Endpoint> endpoint, const std::optional<int32_t>& port);
    Host(const Host&) = delete;
    ~Host();

    const std::shared_ptr<Endpoint>& Owner() const { return _endpoint; }
    int32_t Port() const;
    int Socket() const;
    bool HasLinks() const { return !_links.empty(); }
    bool IsOver() const { return _isClosing && _links.empty(); }

    /// Returns false if no connection can be opened.
    bool Connect(uint32_t address, uint16_t port);
    void Send(Link& link, Packet packet, EDelivery delivery);
    void Leave(Link& link, const std::string& reason);
    void Close(const std::string& reason);
    /// Handles what has arrived, and sends what is due.
    void Serve();

private:
    /// A connection request that ENet has answered. The sender hasn't confirmed the answer yet.
    struct ConnectionRequest {
        uint32_t id = 0;
        Link::Time since{};
    };

    void OnEvent(_ENetEvent& event);
    void OnConnect(_ENetPeer& peer);
    void OnMessage(Link& link, uint8_t channel, Packet packet);
    void OnControl(Link& link, std::string_view message);
    void OnAnswer(Link& link, std::string_view stamp);
    void LimitRequests();
    void LimitUnprotected();
    void CheckTimeouts();

    Link& Add(_ENetPeer& peer, bool isClient);
    void Remove(Link& link);
    void Open(Link& link);
    void Enter(Link& link, Link::EStep step);
    void Ping(Link& link);
    void SendControl(Link& link, uint8_t kind, std::string_view text, bool isReliable);
    void SendPacket(Link& link, uint8_t channel, Packet packet, bool isReliable);
    /// Ends the connection immediately, without telling the other end the reason.
    void Drop(Link& link, const std::string& reason);
    /// Reports the end of the connection, unless that has already happened or the client never identified itself.
    void ReportEnd(Link& link, const std::string& reason);

    std::shared_ptr<Endpoint> _endpoint;
    _ENetHost* _host;
    std::vector<std::unique_ptr<Link>> _links;
    std::vector<ConnectionRequest> _connectionRequests; // indexed like the peers of `_host`
    Compressor _compressor;
    Link::Time _now{};
    bool _isClosing = false;
};

} // namespace net
