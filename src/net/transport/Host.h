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

/// One end of a line, as the network's thread knows it.
struct Link {
    using Time = std::chrono::steady_clock::time_point;

    enum class EStep {
        Greeting, // from the call until both have told who they are
        Open,
        Leaving // until the farewell has arrived
    };

    Host* host;
    _ENetPeer* peer;
    bool isCaller;
    Time since{}; // the step began
    EStep step = EStep::Greeting;
    std::shared_ptr<Connection> connection; // from when the game knows of the line
    bool isKnown = false;                   // a known line gives way to nobody
    Time heard{};
    Time pinged{};
    Time due{};                // when the next message may be handled
    size_t unfetchedBytes = 0; // of memory: sent, and not acknowledged yet
    uint32_t acknowledged = 0; // what the library noted when it last heard something
    std::string farewell{};    // the other end's
};

/// A socket with its lines, as the network's thread knows it. Each end tells its application's name first; a name that
/// isn't the own one is refused. Who listens speaks to nobody before that, so the first word back says that the name
/// was right.
class Host final {
public:
    /// Throws when the port can't be had.
    Host(std::shared_ptr<Endpoint> endpoint, const std::optional<int32_t>& port);
    Host(const Host&) = delete;
    ~Host();

    const std::shared_ptr<Endpoint>& Owner() const { return _endpoint; }
    int32_t Port() const;
    int Socket() const;
    bool HasLinks() const { return !_links.empty(); }
    bool IsOver() const { return _isClosing && _links.empty(); }

    /// False when there is no way to call.
    bool Connect(uint32_t address, uint16_t port);
    void Send(Link& link, Packet packet, EDelivery delivery);
    void Leave(Link& link, const std::string& farewell);
    void Close(const std::string& farewell);
    /// Takes what has arrived, and sends what is due.
    void Serve();

private:
    /// A call of somebody who hasn't answered yet that it was heard.
    struct Call {
        uint32_t id = 0;
        Link::Time since{};
    };

    void OnEvent(_ENetEvent& event);
    void OnConnect(_ENetPeer& peer);
    void OnMessage(Link& link, uint8_t channel, Packet packet);
    void OnControl(Link& link, std::string_view message);
    void OnAnswer(Link& link, std::string_view stamp);
    void WatchCalls();
    void WatchStrangers();
    void WatchTimes();

    Link& Add(_ENetPeer& peer, bool isCaller);
    void Remove(Link& link);
    void Open(Link& link);
    void Enter(Link& link, Link::EStep step);
    void Ping(Link& link);
    void SendControl(Link& link, uint8_t kind, std::string_view text, bool isReliable);
    void Put(Link& link, uint8_t channel, Packet packet, bool isReliable);
    /// Ends the line without a farewell, which nobody would hear.
    void Drop(Link& link, const std::string& reason);
    /// Tells of the line's end, except to those for whom it was never there.
    void ReportEnd(Link& link, const std::string& reason);

    std::shared_ptr<Endpoint> _endpoint;
    _ENetHost* _host;
    std::vector<std::unique_ptr<Link>> _links;
    std::vector<Call> _calls; // by the places that the library keeps for them
    Compressor _compressor;
    Link::Time _now{};
    bool _isClosing = false;
};

} // namespace net
