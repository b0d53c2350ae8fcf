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
    /// All that goes wrong is told here alone.
    virtual core::Event<MorvanthNetworkErrors, const std::string&>& Error() = 0;
    virtual void Connect(const std::string& address, int32_t port) = 0;
    /// The next connection is a second try, whose failure is an error even if there was no connection before. It may
    /// begin with a rest, which a disconnection ends, too.
    virtual void Reconnect(float restSeconds = 0) = 0;
    virtual void Disconnect() = 0;
};

/// Runs a callback at once, where it is called: what goes wrong in it is logged, and stops nothing else.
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

/// A connection that can be made again and again, with a client of its own each time. On a loss everything is in order
/// before anybody hears of it; whoever answers by connecting anew hears no more of the old connection.
class AbstractNetwork {
public:
    AbstractNetwork(Transport& transport, std::string application)
        : _transport(transport), _application(std::move(application)) {}
    AbstractNetwork(const AbstractNetwork&) = delete;
    virtual ~AbstractNetwork() = default;

    void Connect(const std::string& address, int32_t port);
    void Reconnect(float restSeconds = 0) {
        _isReconnected = true;
        _restSeconds = restSeconds;
    }
    void Disconnect();
    /// Disconnects, but nothing is told of it.
    void Shut();

    bool IsConnected() const { return _isConnected; }
    /// The bytes that the present connection has carried.
    Traffic GetTraffic() const { return _client ? _client->GetTraffic() : Traffic(); }
    /// The latest session that was connected; it stays when the connection has ended.
    const std::shared_ptr<Session>& CurrentSession() const { return _session; }

protected:
    /// The place to add handlers to the session.
    virtual void OnConnected(Session&) {}
    virtual void OnDisconnected(const Session*) {}
    virtual void OnError(MorvanthNetworkErrors code, const std::string& text) { _error(code, text); }

    core::Event<> _connected;
    core::Event<> _disconnected;
    core::Event<MorvanthNetworkErrors, const std::string&> _error;

private:
    void Call();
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
    bool _isLeaving = false;        // by the own wish
    std::shared_ptr<void> _attempt; // another one for each call of Connect
    float _restSeconds = 0;         // before the next one
    core::Lifetime _rest;
};

/// Gives an interface that extends INetworkService the connection behind it.
template <class I>
class NetworkService : public core::Extends<AbstractNetwork, I, core::IDisposable> {
public:
    using core::Extends<AbstractNetwork, I, core::IDisposable>::Extends;

    core::Event<>& Connected() final { return this->_connected; }
    core::Event<>& Disconnected() final { return this->_disconnected; }
    core::Event<MorvanthNetworkErrors, const std::string&>& Error() final { return this->_error; }
    void Connect(const std::string& address, int32_t port) final { AbstractNetwork::Connect(address, port); }
    void Reconnect(float restSeconds = 0) final { AbstractNetwork::Reconnect(restSeconds); }
    void Disconnect() final { AbstractNetwork::Disconnect(); }
    void Dispose() final { this->Shut(); }
};

} // namespace net
