#pragma once

#include "net/protocol/Messages.h"
#include "net/protocol/Writer.h"

#include <optional>

namespace net {

/// Must be the same at both ends, because fields are only identified by their position. Change it whenever a record
/// changes.
constexpr uint32_t ProtocolVersion = 0x8B203EAE;

/// Converts messages to bytes and back. Each message is a block with its number and its record.
class ProtoSerializer final {
public:
    explicit ProtoSerializer(uint32_t version = ProtocolVersion) : _version(version) {}

    uint32_t Version() const { return _version; }

    /// Writes a message. The bytes are valid until the next call.
    template <MessageRecord T>
    std::span<const uint8_t> Serialize(const T& record) {
        return Serialize(T::ClassType, &record);
    }
    std::span<const uint8_t> Serialize(const BaseMessageDto& message) {
        return Serialize(message.ClassType(), message.Record());
    }
    /// Reads only the message's number. Throws if the bytes aren't a message.
    static Messages ReadClassType(std::span<const uint8_t> data);
    /// Reads a message. Returns nullopt if its number is unknown. Throws if the bytes aren't a message.
    static std::optional<BaseMessageDto> Deserialize(std::span<const uint8_t> data);

private:
    std::span<const uint8_t> Serialize(Messages classType, const void* record);

    uint32_t _version;
    Writer _writer;
};

} // namespace net
