#pragma once

#include "core/container/Implements.h"
#include "core/logging/Logger.h"
#include "core/mediation/Lifecycle.h"
#include "net/transport/NetPeer.h"

namespace net {

class INetworkService {
public:
    virtual ~INetworkService() = default;
    virtual core::Event<>& Connected() = 0;
    virtual core::Event<>& Disconnected() = 0;
    /// Raised for every error of the connection.
    virtual core::Event<MorvanthNetworkErrors, const std::string&>& Error() = 0;
    virtual void Connect(const std::string& address, int32_t port) = 0;
    /// Makes sure that a failure of the next connection is reported as an error, even if an earlier connection
    /// succeeded. The next call to Connect waits for `pauseSeconds` before it connects. Calling Disconnect during this
    /// pause cancels the attempt.
    virtual void Reconnect(float pauseSeconds = 0) = 0;
    virtual void Disconnect() = 0;
};

/// Calls a function immediately, because messages are already handled on the main thread. Exceptions are logged and
/// have no other effect.
struct MainThreadScheduler {
    template <class F>
    static void ScheduleOnMainThread(F action) {
        try {
            action();
        } catch (const std::exception& error) {
            core::Logger::LogException(error);
        }
    }
};

/// A connection that can be opened repeatedly, with a new client each time. When it is lost, its state is updated
/// before any listener is notified. A listener that reconnects receives no more events from the old connection.
class AbstractNetwork {
public:
    AbstractNetwork(Transport& transport, std::string application)
        : _transport(transport), _application(std::move(application)) {}
    AbstractNetwork(const AbstractNetwork&) = delete;
    virtual ~AbstractNetwork() = default;

    void Connect(const std::string& address, int32_t port);
    void Reconnect(float pauseSeconds = 0) {
        _isReconnected = true;
        _pauseSeconds = pauseSeconds;
    }
    void Disconnect();
    /// Disconnects without raising any events.
    void DisconnectSilently();

    bool IsConnected() const { return _isConnected; }
    /// Returns the traffic of the current connection.
    Traffic GetTraffic() const { return _client ? _client->GetTraffic() : Traffic(); }
    /// Returns the latest session that was connected, even after the connection has ended.
    const std::shared_ptr<Session>& CurrentSession() const { return _session; }

protected:
    /// Override this to add message handlers to the session.
    virtual void OnConnected(Session&) {}
    virtual void OnDisconnected(const Session*) {}
    virtual void OnError(MorvanthNetworkErrors code, const std::string& text) { _error(code, text); }

    core::Event<> _connected;
    core::Event<> _disconnected;
    core::Event<MorvanthNetworkErrors, const std::string&> _error;

private:
    void OpenConnection();
    void OnClientConnected(const std::shared_ptr<Session>& session);
    void OnClientDisconnected(const std::shared_ptr<Session>& session, const std::string& reason);
    void OnSocketError(Session&, MorvanthNetworkErrors code, const std::string& text);
    void OnErrorMessage(const ErrorDtoS2C& message);

    Transport& _transport;
    std::string _application;
    std::string _address;
    int32_t _port = 0;
    std::unique_ptr<Client> _client;
    std::shared_ptr<Session> _session;
    bool _isConnected = false;
    bool _isReconnected = false;
    bool _isLeaving = false;        // whether this end has asked to disconnect
    std::shared_ptr<void> _attempt; // replaced by each call to Connect, to recognise outdated attempts
    float _pauseSeconds = 0;        // pause before the next attempt
    core::Lifetime _pause;
};

/// Implements an interface that extends INetworkService, using an AbstractNetwork.
template <class I>
class NetworkService : public core::Extends<AbstractNetwork, I, core::IDisposable> {
public:
    using core::Extends<AbstractNetwork, I, core::IDisposable>::Extends;

    core::Event<>& Connected() final { return this->_connected; }
    core::Event<>& Disconnected() final { return this->_disconnected; }
    core::Event<MorvanthNetworkErrors, const std::string&>& Error() final { return this->_error; }
    void Connect(const std::string& address, int32_t port) final { AbstractNetwork::Connect(address, port); }
    void Reconnect(float pauseSeconds = 0) final { AbstractNetwork::Reconnect(pauseSeconds); }
    void Disconnect() final { AbstractNetwork::Disconnect(); }
    void Dispose() final { this->DisconnectSilently(); }
};

} // namespace net
