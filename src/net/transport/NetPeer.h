#pragma once

#include "core/logging/CountedLog.h"
#include "net/protocol/SessionRecords.h"
#include "net/transport/Session.h"
#include "net/transport/Transport.h"

namespace net {

/// One program among others: what has arrived on its lines becomes messages of their sessions. Whoever owns it may end
/// it in any of its calls.
class AbstractNetPeer : private IConnectionListener {
public:
    AbstractNetPeer(const AbstractNetPeer&) = delete;
    ~AbstractNetPeer() override;

    /// Called when something that came could not be handled. The line stays.
    core::Event<Session&, MorvanthNetworkErrors, const std::string&> OnSocketError;

    /// All that its lines have carried so far.
    Traffic GetTraffic() const { return _endpoint->GetTraffic(); }

    /// Says farewell on all lines. They end, and this is told, in a later frame.
    void Disconnect(const std::string& farewell = "Disconnected by client");

    core::Scheduler& Scheduler() const { return _scheduler; }

protected:
    AbstractNetPeer(Transport& transport, const EndpointSettings& settings, uint32_t protocolVersion);

    Endpoint& End() const { return *_endpoint; }
    uint32_t ProtocolVersion() const { return _protocolVersion; }

    virtual void OnConnected(const std::shared_ptr<Session>& session) = 0;
    /// The session is null when a call was never answered.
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
    core::CountedLog _strangers; // who speak another protocol
    core::CountedLog _errors;
    std::map<const Connection*, std::shared_ptr<Session>> _sessions;
    bool _isLeaving = false;
};

/// Calls a server, once. It is connected when the server has said which protocol it speaks, and that is the own one.
class Client final : public AbstractNetPeer {
public:
    Client(Transport& transport, const std::string& application, uint32_t protocolVersion = net::ProtocolVersion);

    core::Event<const std::shared_ptr<Session>&> Connected;
    /// Called also when there was no connection; the session may be null then.
    core::Event<const std::shared_ptr<Session>&, const std::string&> Disconnected;

    /// A port that doesn't exist is an error.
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
    core::Lifetime _welcome; // is waited for
};

/// Listens, and welcomes whoever calls. Who sends what can't be read is told so and shown out.
class Server final : public AbstractNetPeer {
public:
    /// A port that can't be had is an error.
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
