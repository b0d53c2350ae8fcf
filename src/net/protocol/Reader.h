#pragma once

#include "core/text/TypeName.h"
#include "net/protocol/Codes.h"

#include <bit>
#include <span>
#include <string>
#include <utility>

namespace net {

/// Reads the output of Writer from bytes that may be truncated, damaged or forged. Throws if the next value has the
/// wrong type. Never trusts a count or length that exceeds the remaining bytes.
class Reader {
public:
    explicit Reader(std::span<const uint8_t> bytes)
        : _begin(bytes.data()), _at(bytes.data()), _end(bytes.data() + bytes.size()) {}

    /// Whether the next value is null. If so, skips it.
    bool TestIsNull() {
        const bool isNull = _at != _end && *_at == Null;
        _at += isNull;
        return isNull;
    }

    /// Reads an integer in any encoding of up to 32 bits. Numbers above the signed range wrap around.
    int32_t Read4ByteSignedInteger() {
        const int code = ReadCode();
        if ((code >= 0 && code <= MaxSmall) || code >= SmallNegative) [[likely]] {
            return static_cast<int8_t>(code);
        }
        switch (code) {
        case Unsigned8:
            return Read<uint8_t>();
        case Unsigned16:
            return Read<uint16_t>();
        case Signed8:
            return Read<int8_t>();
        case Signed16:
            return Read<int16_t>();
        case Unsigned32:
        case Signed32:
            return Read<int32_t>();
        default:
            FailAtCode(code);
        }
    }
    uint32_t Read4ByteUnsignedInteger() {
        const int code = ReadCode();
        return code == Unsigned32 ? Read<uint32_t>() : ReadUpTo16Bits(code);
    }
    uint16_t Read2ByteUnsignedInteger() { return ReadUpTo16Bits(ReadCode()); }
    float ReadFloat32() { return std::bit_cast<float>(ReadCoded<uint32_t>(Float32)); }
    double ReadFloat64() { return std::bit_cast<double>(ReadCoded<uint64_t>(Float64)); }
    bool ReadBoolean() {
        const int code = ReadCode();
        if (code != True && code != False) {
            FailAtCode(code);
        }
        return code == True;
    }
    /// Reads a string. Invalid UTF-8 is replaced, so the result is always valid.
    std::string ReadString();

    /// Returns the number of elements. `element` is their type, for error messages.
    size_t ReadArrayHeader(core::TypeKey element);
    /// Returns the number of entries. Throws if there are more than a genuine message could have.
    size_t ReadMapHeader(core::TypeKey value);
    /// Checks that a record follows: an array with exactly as many elements as the record has fields.
    void ReadRecordHeader(int32_t fieldCount, core::TypeKey record) {
        if (_at != _end && *_at == SmallArray + fieldCount) [[likely]] {
            ++_at;
        } else {
            CheckRecordHeader(fieldCount, record);
        }
    }

    /// Enters a block and returns its type.
    uint8_t ReadExtendedTypeCode();

private:
    struct CollectionHeader {
        uint32_t count;
        bool isMap;
    };

    static constexpr int EndOfBytes = -1;

    int ReadCode() { return _at != _end ? *_at++ : EndOfBytes; }

    template <class T>
    T Read() {
        return LoadBigEndian<T>(Take(sizeof(T)));
    }
    template <class T>
    T ReadCoded(ECode expected) {
        const int code = ReadCode();
        if (code != expected) {
            FailAtCode(code);
        }
        return Read<T>();
    }
    uint16_t ReadUpTo16Bits(int code) {
        if (code >= 0 && code <= MaxSmall) [[likely]] {
            return static_cast<uint16_t>(code);
        }
        if (code != Unsigned8 && code != Unsigned16) {
            FailAtCode(code);
        }
        return code == Unsigned8 ? Read<uint8_t>() : Read<uint16_t>();
    }

    size_t Left() const { return static_cast<size_t>(_end - _at); }
    const uint8_t* Take(size_t count) {
        if (Left() < count) [[unlikely]] {
            FailAtEnd();
        }
        return std::exchange(_at, _at + count);
    }

    CollectionHeader ReadCollectionHeader();
    void CheckRecordHeader(int32_t fieldCount, core::TypeKey record);

    [[noreturn]] void FailAtCode(int code) const;
    [[noreturn]] void FailAtEnd() const;

    const uint8_t* _begin;
    const uint8_t* _at;
    const uint8_t* _end;
};

/// Returns the record's name for errors and the log, like "Protocol.PlayerInfoDto".
std::string ProtocolName(core::TypeKey record);

} // namespace net
