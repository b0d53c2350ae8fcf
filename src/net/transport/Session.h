#pragma once

#include "core/runtime/Event.h"
#include "net/protocol/ProtoSerializer.h"
#include "net/transport/Connection.h"

#include <map>

namespace net {

/// Sends messages over one connection, and passes received messages to the handlers of their type.
class Session final {
public:
    Session(std::shared_ptr<Connection> connection, uint32_t protocolVersion);

    uint64_t Id() const { return _connection->Id(); }
    Connection& GetConnection() const { return *_connection; }

    /// Sends a message that may get lost. Does nothing if the connection has ended.
    template <MessageRecord T>
    void SendMessage(const T& message) {
        Send(_serializer.Serialize(message), EDelivery::UnreliableSequenced);
    }
    template <MessageRecord T>
    void SendReliableMessage(const T& message) {
        Log("SEND: {0} Endpoint: {1}", core::KeyOf<T>());
        Send(_serializer.Serialize(message), EDelivery::ReliableSequenced);
    }
    template <MessageRecord T>
    void SendReliableMessageOrdered(const T& message) {
        Log("SEND: {0} Endpoint: {1}", core::KeyOf<T>());
        Send(_serializer.Serialize(message), EDelivery::ReliableOrdered);
    }

    /// Calls a method, e.g. `core::Method<&Lobby::OnMatchFound>(this)`, with each message of exactly this type. Adding
    /// it again has no effect.
    template <MessageRecord T, auto M>
    void AddMessageHandler(core::MethodCallback<M> handler) {
        core::Subscriptions& handlers = HandlersOf<T>().subscriptions;
        if (!handlers.Has<const T&>(handler)) {
            handlers.Add<const T&>(handler);
        }
    }
    /// Calls the callback with each message of this type, until the lifetime ends.
    template <MessageRecord T, class F>
    void AddMessageHandler(core::Lifetime& lifetime, F handler) {
        HandlersOf<T>().subscriptions.template Add<const T&>(lifetime, std::move(handler));
    }
    /// Raised for each message, before its handlers are called.
    core::Event<const BaseMessageDto&> OnMessageReceived;
    /// Raised with the type of a message that has no handler and therefore isn't read.
    core::Event<Messages> OnUnhandled;

    /// Whether messages of this type have to be read: for a handler, for OnMessageReceived or for the log.
    bool HasHandler(Messages kind) const;
    void ProcessMessage(const BaseMessageDto& message);
    /// Removes all handlers. The connection itself stays open.
    void Disconnect();

    /// Logs all received messages, and those that are sent reliably, except for very frequent ones.
    bool MessageDebug = false;

private:
    struct Handlers {
        virtual ~Handlers() = default;
        virtual void Call(const BaseMessageDto& message) = 0;

        core::Subscriptions subscriptions;
    };
    template <class T>
    struct TypedHandlers final : Handlers {
        void Call(const BaseMessageDto& message) override {
            this->subscriptions.template CallCurrent<const T&>(*message.As<T>());
        }
    };

    template <class T>
    Handlers& HandlersOf() {
        auto& handlers = _handlers[T::ClassType];
        if (!handlers) {
            handlers = std::make_unique<TypedHandlers<T>>();
        }
        return *handlers;
    }

    void Send(std::span<const uint8_t> payload, EDelivery delivery);
    void Log(std::string_view pattern, core::TypeKey message) const;

    std::shared_ptr<Connection> _connection;
    ProtoSerializer _serializer;
    std::map<Messages, std::unique_ptr<Handlers>> _handlers;
};

} // namespace net
