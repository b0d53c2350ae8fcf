#include "net/transport/NetworkService.h"

namespace net {

void AbstractNetwork::Connect(const std::string& address, int32_t port) {
    _pause.End();
    _address = address;
    _port = port;
    _isConnected = false;
    _isLeaving = false;
    _attempt = std::make_shared<char>();
    _client.reset();
    const float rest = std::exchange(_pauseSeconds, 0.0f);
    rest > 0 ? _transport.Scheduler().After(_pause, rest, [this] { OpenConnection(); }) : OpenConnection();
}

void AbstractNetwork::OpenConnection() {
    try {
        _client = std::make_unique<Client>(_transport, _application);
        _client->Connected.Subscribe(core::Method<&AbstractNetwork::OnClientConnected>(this));
        _client->Disconnected.Subscribe(core::Method<&AbstractNetwork::OnClientDisconnected>(this));
        _client->OnSocketError.Subscribe(core::Method<&AbstractNetwork::OnSocketError>(this));
        _client->Connect(_address, _port);
    } catch (const std::exception& error) {
        _client.reset();
        OnError(MorvanthNetworkErrors::ConnectionError, error.what());
    }
}

void AbstractNetwork::Disconnect() {
    _isConnected = false;
    _pause.End();
    if (_session) {
        _session->Disconnect();
    }
    if (_client) {
        _isLeaving = true;
        _client->Disconnect();
    }
}

void AbstractNetwork::DisconnectSilently() {
    _isConnected = false;
    _pause.End();
    if (_session) {
        _session->Disconnect();
    }
    _client.reset();
}

void AbstractNetwork::OnClientConnected(const std::shared_ptr<Session>& session) {
    _isReconnected = false;
    _isConnected = true;
    _session = session;
    MainThreadScheduler::ScheduleOnMainThread([&] { OnConnected(*session); });
    session->AddMessageHandler<ErrorDtoS2C>(core::Method<&AbstractNetwork::OnErrorMessage>(this));
    MainThreadScheduler::ScheduleOnMainThread([&] { _connected(); });
}

void AbstractNetwork::OnClientDisconnected(const std::shared_ptr<Session>& session, const std::string& reason) {
    const bool isFirst = !_session;
    const bool isIntended = std::exchange(_isLeaving, false);
    const bool wasConnected = std::exchange(_isConnected, false);
    const bool wasReconnecting = _isReconnected && !isIntended;
    _client.reset();

    const std::weak_ptr<void> attempt = _attempt;
    const auto schedule = [&](auto action) {
        if (!attempt.expired()) { // otherwise a listener has reconnected or destroyed this object
            MainThreadScheduler::ScheduleOnMainThread(action);
        }
    };
    if (isFirst && !isIntended) {
        schedule([&] {
            OnError(MorvanthNetworkErrors::ConnectionError,
                    core::Format("Unable to connect to {0}:{1} msg {2}", _address, _port, reason));
        });
    }
    schedule([&] { OnDisconnected(session.get()); });
    schedule([&] { _disconnected(); });
    if (wasConnected || wasReconnecting) {
        schedule([&] { OnError(MorvanthNetworkErrors::ConnectionError, "Disconnected by remote peer msg " + reason); });
    }
}

void AbstractNetwork::OnSocketError(Session&, MorvanthNetworkErrors code, const std::string& text) {
    MainThreadScheduler::ScheduleOnMainThread([&] { OnError(code, text); });
}

void AbstractNetwork::OnErrorMessage(const ErrorDtoS2C& message) {
    MainThreadScheduler::ScheduleOnMainThread([&] { OnError(message.Code, message.Message.value_or("")); });
}

} // namespace net
