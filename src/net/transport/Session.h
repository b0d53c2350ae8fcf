#pragma once

#include "core/runtime/Event.h"
#include "net/protocol/ProtoSerializer.h"
#include "net/transport/Connection.h"

#include <map>

namespace net {

/// Messages on one line: sends them, and hands those that arrive to whoever handles their kind.
class Session final {
public:
    Session(std::shared_ptr<Connection> connection, uint32_t protocolVersion);

    uint64_t Id() const { return _connection->Id(); }
    Connection& GetConnection() const { return *_connection; }

    /// Sends a message; nothing happens when the line has ended.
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

    /// Calls a method, `core::Method<&Lobby::OnMatchFound>(this)`, with each message of this very kind. Adding it again
    /// changes nothing.
    template <MessageRecord T, auto M>
    void AddMessageHandler(core::MethodCallback<M> handler) {
        core::Subscriptions& handlers = HandlersOf<T>().subscriptions;
        if (!handlers.Has<const T&>(handler)) {
            handlers.Add<const T&>(handler);
        }
    }
    /// Calls any callback until the lifetime ends.
    template <MessageRecord T, class F>
    void AddMessageHandler(core::Lifetime& lifetime, F handler) {
        HandlersOf<T>().subscriptions.template Add<const T&>(lifetime, std::move(handler));
    }
    /// Called with each message, before its own handlers.
    core::Event<const BaseMessageDto&> OnMessageReceived;
    /// Called with the kind of a message that nobody wants, and that isn't read for that.
    core::Event<Messages> OnUnheard;

    /// Whether anybody wants messages of that kind.
    bool HasHandler(Messages kind) const;
    void ProcessMessage(const BaseMessageDto& message);
    /// Ends all handling of messages. The line itself stays.
    void Disconnect();

    /// Log what comes and goes, except for what does so all the time.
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
            this->subscriptions.template CallPresent<const T&>(*message.As<T>());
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
