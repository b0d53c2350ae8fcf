#pragma once

#include "core/logging/RateLimitedLog.h"
#include "net/protocol/SessionRecords.h"
#include "net/transport/Session.h"
#include "net/transport/Transport.h"

namespace net {

/// Base class of clients and servers. Converts received data to messages, and passes them to their sessions. The owner
/// may destroy the object in any of its callbacks.
class AbstractNetPeer : private IConnectionListener {
public:
    AbstractNetPeer(const AbstractNetPeer&) = delete;
    ~AbstractNetPeer() override;

    /// Raised when received data could not be handled. Clients keep the connection open, but servers close it.
    core::Event<Session&, MorvanthNetworkErrors, const std::string&> OnSocketError;

    /// Returns the traffic of all connections so far.
    Traffic GetTraffic() const { return _endpoint->GetTraffic(); }

    /// Closes all connections. They end in a later frame, and their events are raised then.
    void Disconnect(const std::string& reason = "Disconnected by client");

    core::Scheduler& Scheduler() const { return _scheduler; }

protected:
    AbstractNetPeer(Transport& transport, const EndpointSettings& settings, uint32_t protocolVersion);

    Endpoint& End() const { return *_endpoint; }
    uint32_t ProtocolVersion() const { return _protocolVersion; }

    virtual void OnConnected(const std::shared_ptr<Session>& session) = 0;
    /// `session` is null if the connection was never established.
    virtual void OnDisconnected(const std::shared_ptr<Session>& session, const std::string& reason) = 0;
    virtual void OnPingChanged(float /*seconds*/) {}
    virtual void OnWrongProtocol(Session& session);
    virtual void RaiseSocketError(Session& session, MorvanthNetworkErrors code, const std::string& text);

private:
    void OnConnectionEvent(const ConnectionEvent& event) override;
    void OnData(const std::shared_ptr<Session>& session, std::span<uint8_t> frame);

    core::Scheduler& _scheduler;
    std::shared_ptr<Endpoint> _endpoint;
    uint32_t _protocolVersion;
    core::RateLimitedLog _wrongVersions; // peers with another protocol version
    core::RateLimitedLog _errors;
    std::map<const Connection*, std::shared_ptr<Session>> _sessions;
    bool _isLeaving = false;
};

/// Connects to a server, once. Counts as connected as soon as the server has sent the right protocol version.
class Client final : public AbstractNetPeer {
public:
    Client(Transport& transport, const std::string& application, uint32_t protocolVersion = net::ProtocolVersion);

    core::Event<const std::shared_ptr<Session>&> Connected;
    /// Also raised if there was never a connection. The session may be null then.
    core::Event<const std::shared_ptr<Session>&, const std::string&> Disconnected;

    /// Throws if the port isn't from 1 to 65535.
    void Connect(const std::string& address, int32_t port) { End().Connect(address, port); }

    int32_t Ping() const { return _ping; } // milliseconds

private:
    void OnConnected(const std::shared_ptr<Session>& session) override;
    void OnDisconnected(const std::shared_ptr<Session>& session, const std::string& reason) override;
    void OnPingChanged(float seconds) override { _ping = static_cast<int32_t>(seconds * 1000); }
    void OnWrongProtocol(Session& session) override;
    void OnWelcomeMessage(const WelcomeMessageS2C& message);

    std::shared_ptr<Session> _session;
    int32_t _ping = 0;
    core::Lifetime _welcome; // until the server's welcome message arrives
};

/// Accepts connections. Clients that send unreadable messages receive an error and are disconnected.
class Server final : public AbstractNetPeer {
public:
    /// Throws if the port isn't available.
    Server(Transport& transport, const EndpointSettings& settings, uint32_t protocolVersion = net::ProtocolVersion)
        : AbstractNetPeer(transport, settings, protocolVersion) {}

    core::Event<const std::shared_ptr<Session>&> Connected;
    core::Event<const std::shared_ptr<Session>&, const std::string&> Disconnected;

    int32_t Port() const { return End().Port(); }

private:
    void OnConnected(const std::shared_ptr<Session>& session) override;
    void OnDisconnected(const std::shared_ptr<Session>& session, const std::string& reason) override {
        if (session) {
            Disconnected(session, reason);
        }
    }
    void RaiseSocketError(Session& session, MorvanthNetworkErrors code, const std::string& text) override;
};

} // namespace net
