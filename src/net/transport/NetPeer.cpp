#include "net/transport/NetPeer.h"

#include "core/Errors.h"
#include "core/logging/Logger.h"
#include "net/protocol/Frame.h"
#include "net/protocol/SessionRecords.h"

namespace net {

static std::string TextOf(const std::exception& error) {
    std::string text = std::string(error.what()) + " at:\n";
    if (const auto* own = dynamic_cast<const core::Error*>(&error)) {
        text += core::Format("{0} ({1}:{2})", own->Where().function, own->Where().file, own->Where().line);
    }
    return text;
}

AbstractNetPeer::AbstractNetPeer(Transport& transport, const EndpointSettings& settings, uint32_t protocolVersion)
    : _scheduler(transport.Scheduler()),
      _endpoint(Endpoint::Open(transport, settings, *this)),
      _protocolVersion(protocolVersion),
      _wrongVersions(_scheduler, core::LogLevel::Error),
      _errors(_scheduler, core::LogLevel::Error) {}

AbstractNetPeer::~AbstractNetPeer() {
    Disconnect(Connection::ProgramEnded);
    _endpoint->StopReporting();
    for (const auto& [connection, session] : _sessions) {
        session->Disconnect(); // a session that is handling a message right now must not call further handlers
    }
}

void AbstractNetPeer::Disconnect(const std::string& reason) {
    if (!std::exchange(_isLeaving, true)) {
        _endpoint->Close(reason);
    }
}

void AbstractNetPeer::OnConnectionEvent(const ConnectionEvent& event) {
    using enum ConnectionEvent::EKind;
    const auto found = _sessions.find(event.connection.get());
    // Keeps the session alive during the callbacks.
    std::shared_ptr<Session> session = found != _sessions.end() ? found->second : nullptr;
    switch (event.kind) {
    case Connected:
        if (!_isLeaving) {
            session = std::make_shared<Session>(event.connection, _protocolVersion);
            _sessions[event.connection.get()] = session;
            OnConnected(session);
        }
        break;
    case Disconnected:
        _sessions.erase(event.connection.get());
        OnDisconnected(session, event.reason);
        break;
    case Data:
        if (!_isLeaving && !event.connection->IsClosedHere()) {
            OnData(session, event.data.Bytes());
        }
        break;
    case PingChanged:
        OnPingChanged(event.connection->AverageRoundTripSeconds());
        break;
    }
}

void AbstractNetPeer::OnData(const std::shared_ptr<Session>& session, std::span<uint8_t> frame) {
    const std::shared_ptr<Endpoint> endpoint = _endpoint;
    try {
        if (ReadFrameVersion(frame) != _protocolVersion) {
            _wrongVersions.Log("Protocol version missmatch");
            return OnWrongProtocol(*session);
        }
        const auto payload = ReadFramePayload(frame);
        if (const Messages kind = ProtoSerializer::ReadClassType(payload); !session->HasHandler(kind)) {
            return session->OnUnhandled(kind); // reading the message would only cost time
        }
        if (const auto message = ProtoSerializer::Deserialize(payload)) {
            session->ProcessMessage(*message);
        }
    } catch (const std::exception& error) {
        if (!endpoint->HasStoppedReporting()) { // otherwise a handler has destroyed this object
            RaiseSocketError(*session, MorvanthNetworkErrors::UnknownSocketError, TextOf(error));
        }
    }
}

void AbstractNetPeer::OnWrongProtocol(Session& session) {
    RaiseSocketError(session, MorvanthNetworkErrors::InvalidProtocolError, "Invalid protocol version");
}

void AbstractNetPeer::RaiseSocketError(Session& session, MorvanthNetworkErrors code, const std::string& text) {
    _errors.Log(core::Format("{0} : {1}", code, text));
    OnSocketError(session, code, text);
}

Client::Client(Transport& transport, const std::string& application, uint32_t protocolVersion)
    : AbstractNetPeer(transport, {.application = application}, protocolVersion) {}

void Client::OnConnected(const std::shared_ptr<Session>& session) {
    _session = session;
    session->AddMessageHandler<WelcomeMessageS2C>(core::Method<&Client::OnWelcomeMessage>(this));
    Scheduler().After(_welcome, End().Settings().timeoutSeconds, [this] {
        // After a long frame, the welcome message may have arrived in time and still be waiting. It is handled in this
        // frame, so only give up in the next one.
        Scheduler().NextFrame(_welcome, [this] { Disconnect("No welcome message from the server"); });
    });
}

void Client::OnWelcomeMessage(const WelcomeMessageS2C& message) {
    _welcome.End();
    if (message.ProtocolVersion != ProtocolVersion()) {
        return OnWrongProtocol(*_session);
    }
    const auto session = _session;
    Connected(session);
}

void Client::OnWrongProtocol(Session& session) {
    _welcome.End(); // the server has answered, even if not with a valid welcome
    AbstractNetPeer::OnWrongProtocol(session);
}

void Client::OnDisconnected(const std::shared_ptr<Session>& session, const std::string& reason) {
    _welcome.End();
    Disconnect("Something went wrong");
    Disconnected(session, reason);
}

void Server::OnConnected(const std::shared_ptr<Session>& session) {
    session->SendReliableMessageOrdered(WelcomeMessageS2C{ProtocolVersion()});
    Connected(session);
}

void Server::RaiseSocketError(Session& session, MorvanthNetworkErrors code, const std::string& text) {
    AbstractNetPeer::RaiseSocketError(session, code, text);
    // The other end doesn't need to know the details.
    session.SendReliableMessageOrdered(ErrorDtoS2C{
        code, code == MorvanthNetworkErrors::InvalidProtocolError ? "Invalid protocol version" : "Invalid message"});
    session.GetConnection().Close("Invalid message");
}

} // namespace net
