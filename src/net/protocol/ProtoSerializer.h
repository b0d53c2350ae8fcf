#pragma once

#include "net/protocol/Messages.h"
#include "net/protocol/Writer.h"

#include <optional>

namespace net {

/// The version must be the same at both ends, or they would take one field for another: change it with any record.
constexpr uint32_t ProtocolVersion = 0x8B203EA7;

/// Turns messages into bytes and back. A message is a block that holds its number and its record.
class ProtoSerializer final {
public:
    explicit ProtoSerializer(uint32_t version = ProtocolVersion) : _version(version) {}

    uint32_t Version() const { return _version; }

    /// Writes a message, whose bytes are valid until the next call.
    template <MessageRecord T>
    std::span<const uint8_t> Serialize(const T& record) {
        return Serialize(T::ClassType, &record);
    }
    std::span<const uint8_t> Serialize(const BaseMessageDto& message) {
        return Serialize(message.ClassType(), message.Record());
    }
    /// The message's number, without a look at the rest. Bytes that are no message are an error.
    static Messages ReadClassType(std::span<const uint8_t> data);
    /// Reads a message; nothing when no record has its number. Bytes that are no message are an error.
    static std::optional<BaseMessageDto> Deserialize(std::span<const uint8_t> data);

private:
    std::span<const uint8_t> Serialize(Messages classType, const void* record);

    uint32_t _version;
    Writer _writer;
};

} // namespace net
