/*
 * Turns a message into a block of bytes and back by looking up its number in a table that is built
 * at compile time from the AllMessages list. Each table entry holds two functions that know the
 * record's type, so the code around them can pass records as untyped pointers. Reading first
 * checks the block's head, then lets the entry for the number create and fill the record.
 */
#include "net/protocol/ProtoSerializer.h"

#include "core/text/Format.h"
#include "net/protocol/AllMessages.h"
#include "net/protocol/RecordCodec.h"

#include <algorithm>
#include <array>

namespace net {

namespace {

constexpr uint8_t MessageBlock = 20;

struct MessageCodec {
    Messages classType;
    void (*write)(Writer&, const void* record);
    BaseMessageDto (*read)(Reader&);
};

// `record` must point to a T, because the cast can't check it.
template <class T>
void WriteMessage(Writer& writer, const void* record) {
    Write(writer, *static_cast<const T*>(record));
}

template <class T>
BaseMessageDto ReadMessage(Reader& reader) {
    auto record = std::make_shared<T>();
    Read(reader, *record);
    return BaseMessageDto(std::shared_ptr<const T>(std::move(record)));
}

template <template <class...> class L, class... T>
constexpr auto CodecsOf(L<T...>) {
    return std::array{MessageCodec{T::ClassType, &WriteMessage<T>, &ReadMessage<T>}...};
}

constexpr auto Codecs = CodecsOf(AllMessages());

constexpr bool IsEarlier(const MessageCodec& a, const MessageCodec& b) {
    return a.classType < b.classType;
}
// FindCodec uses a binary search, which could miss a message that is listed out of order.
static_assert(std::is_sorted(Codecs.begin(), Codecs.end(), IsEarlier));

/// Returns the codec for a message number, or null if the number is unknown.
const MessageCodec* FindCodec(Messages classType) {
    // An unknown number lands on the next higher entry or on the end, hence both checks. The
    // search value needs no functions, because only the numbers are compared.
    const auto found = std::lower_bound(Codecs.begin(), Codecs.end(), MessageCodec{classType}, IsEarlier);
    return found != Codecs.end() && found->classType == classType ? &*found : nullptr;
}

// Leaves the reader at the start of the record, where a codec's `read` has to begin.
Messages ReadHead(Reader& reader) {
    const uint8_t block = reader.ReadExtendedTypeCode();
    if (block != MessageBlock) {
        throw core::FormatError(core::Format("Got unexpected extended type code {0} for '{1}'", block,
                                             ProtocolName(core::KeyOf<BaseMessageDto>())));
    }
    return static_cast<Messages>(reader.Read4ByteSignedInteger());
}

} // namespace

std::span<const uint8_t> ProtoSerializer::Serialize(Messages classType, const void* record) {
    _writer.Clear();
    const size_t begin = _writer.BeginExtendedType();
    _writer.Write(static_cast<int32_t>(classType));
    FindCodec(classType)->write(_writer, record);
    _writer.EndExtendedType(begin, MessageBlock);
    return _writer.Bytes();
}

Messages ProtoSerializer::ReadClassType(std::span<const uint8_t> data) {
    Reader reader(data);
    return ReadHead(reader);
}

std::optional<BaseMessageDto> ProtoSerializer::Deserialize(std::span<const uint8_t> data) {
    Reader reader(data);
    const MessageCodec* codec = FindCodec(ReadHead(reader));
    return codec ? std::optional(codec->read(reader)) : std::nullopt;
}

} // namespace net
