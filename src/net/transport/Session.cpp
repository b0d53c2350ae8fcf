/*
 * Frames outgoing payloads and hands them to the connection, and passes each incoming message
 * first to OnMessageReceived, then to the log and last to the handlers of its type. Both
 * directions do nothing lasting here: the only state that changes is the map of handlers, whose
 * entries are kept once created.
 */
#include "net/transport/Session.h"

#include "core/logging/Logger.h"
#include "net/protocol/Frame.h"
#include "net/protocol/MatchRecords.h"

namespace net {

Session::Session(std::shared_ptr<Connection> connection, uint32_t protocolVersion)
    : _connection(std::move(connection)), _serializer(protocolVersion) {}

void Session::Send(std::span<const uint8_t> payload, EDelivery delivery) {
    if (_connection->IsOpen()) {
        Packet packet(payload.size() + FrameOverhead);
        WriteFrame(_serializer.Version(), payload, packet.Bytes());
        _connection->Send(std::move(packet), delivery);
    }
}

bool Session::HasHandler(Messages kind) const {
    const auto handlers = _handlers.find(kind);
    // An entry may have no subscriptions left after Disconnect, so finding it isn't enough.
    return !OnMessageReceived.IsEmpty() || MessageDebug ||
           (handlers != _handlers.end() && !handlers->second->subscriptions.IsEmpty());
}

void Session::ProcessMessage(const BaseMessageDto& message) {
    OnMessageReceived(message);
    Log("RECEIVED: {0} Endpoint: {1}", message.Type());
    // Looked up after OnMessageReceived, so that a type whose first handler is added there is
    // found.
    const auto handlers = _handlers.find(message.ClassType());
    if (handlers != _handlers.end()) {
        handlers->second->Call(message);
    }
}

void Session::Disconnect() {
    // Keeps the entries themselves, because the Call of one may be running.
    for (const auto& [type, handlers] : _handlers) {
        handlers->subscriptions.Clear();
    }
    if (MessageDebug) {
        core::Logger::Log("DISCONNECT. Endpoint: {0}", _connection->RemoteEndPoint());
    }
}

void Session::Log(std::string_view pattern, core::TypeKey message) const {
    const bool isFrequent = message == core::KeyOf<PlayerInputMessageDtoC2S>() ||
                            message == core::KeyOf<WorldStateDtoS2C>() || message == core::KeyOf<MatchStateDtoS2C>();
    if (MessageDebug && !isFrequent) {
        core::Logger::Log(pattern, ProtocolName(message), _connection->RemoteEndPoint());
    }
}

} // namespace net
