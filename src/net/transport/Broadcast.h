#pragma once

#include "net/protocol/Frame.h"
#include "net/transport/Compressor.h"
#include "net/transport/Session.h"

namespace net {

/// Sends one message to many clients, converting it to bytes only once. Unreliable messages are sent constantly, so
/// they are also compressed.
class Broadcast final {
public:
    template <MessageRecord T>
    Broadcast& Prepare(const T& message, EDelivery delivery) {
        const std::span<const uint8_t> payload = _serializer.Serialize(message);
        _frame.resize(payload.size() + FrameOverhead);
        WriteFrame(_serializer.Version(), payload, _frame);
        _delivery = delivery;
        _packed = delivery == EDelivery::UnreliableSequenced ? _compressor.Pack(_frame) : std::span<const uint8_t>();
        return *this;
    }
    /// Returns the size of the prepared message as it is sent to each client, in bytes.
    size_t Size() const { return _packed.empty() ? _frame.size() : _packed.size(); }
    void SendTo(const Session& session) const {
        if (session.GetConnection().IsOpen()) {
            const std::span<const uint8_t> bytes = _packed.empty() ? _frame : _packed;
            Packet packet(bytes.size());
            std::ranges::copy(bytes, packet.Bytes().begin());
            session.GetConnection().Send(std::move(packet), _packed.empty() ? _delivery : EDelivery::PackedSequenced);
        }
    }

private:
    ProtoSerializer _serializer;
    Compressor _compressor;
    std::vector<uint8_t> _frame;
    std::span<const uint8_t> _packed; // empty if the frame is sent uncompressed
    EDelivery _delivery = EDelivery::ReliableOrdered;
};

} // namespace net
