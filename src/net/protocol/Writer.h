#pragma once

#include "net/protocol/Codes.h"

#include <bit>
#include <concepts>
#include <cstring>
#include <limits>
#include <span>
#include <string_view>
#include <vector>

namespace net {

/// Writes values one after another, each in its shortest encoding. Signed numbers never use an unsigned encoding: 128
/// takes three bytes. The memory is reused for the next message.
class Writer {
public:
    std::span<const uint8_t> Bytes() const { return {_bytes.data(), _size}; }
    void Clear() { _size = 0; }

    void WriteNull() { *Add(1) = Null; }
    /// Writes a bool. Accepts no other type, because any pointer would convert to bool.
    void Write(std::same_as<bool> auto value) { *Add(1) = value ? True : False; }

    void Write(int32_t value) {
        if (value >= MinSmall && value <= MaxSmall) {
            *Add(1) = static_cast<uint8_t>(value);
        } else if (value < 0 && value >= std::numeric_limits<int8_t>::min()) {
            WriteCoded(Signed8, static_cast<int8_t>(value));
        } else if (value == static_cast<int16_t>(value)) {
            WriteCoded(Signed16, static_cast<int16_t>(value));
        } else {
            WriteCoded(Signed32, value);
        }
    }
    void Write(uint32_t value) {
        if (value <= std::numeric_limits<uint16_t>::max()) {
            Write(static_cast<uint16_t>(value));
        } else {
            WriteCoded(Unsigned32, value);
        }
    }
    void Write(uint16_t value) {
        if (value <= MaxSmall) {
            *Add(1) = static_cast<uint8_t>(value);
        } else if (value <= std::numeric_limits<uint8_t>::max()) {
            WriteCoded(Unsigned8, static_cast<uint8_t>(value));
        } else {
            WriteCoded(Unsigned16, value);
        }
    }
    void Write(float value) { WriteCoded(Float32, std::bit_cast<uint32_t>(value)); }
    void Write(double value) { WriteCoded(Float64, std::bit_cast<uint64_t>(value)); }

    void Write(std::string_view text) {
        if (text.size() < 32) {
            *Add(1) = static_cast<uint8_t>(SmallText + text.size());
        } else {
            WriteLength(Text8, Text16, Text32, text.size());
        }
        if (!text.empty()) {
            std::memcpy(Add(text.size()), text.data(), text.size());
        }
    }

    void WriteArrayHeader(size_t count) { WriteCollectionHeader(SmallArray, Array16, Array32, count); }
    void WriteMapHeader(size_t count) { WriteCollectionHeader(SmallMap, Map16, Map32, count); }

    /// Begins a block whose length isn't known yet. The values written next are its contents. Blocks can be nested.
    size_t BeginExtendedType() const { return _size; }
    void EndExtendedType(size_t begin, uint8_t typeCode);

private:
    uint8_t* Add(size_t count) {
        if (_bytes.size() - _size < count) [[unlikely]] {
            Grow(count);
        }
        uint8_t* added = _bytes.data() + _size;
        _size += count;
        return added;
    }
    void Grow(size_t count);

    template <class T>
    void WriteCoded(ECode code, T value) {
        uint8_t* to = Add(1 + sizeof(T));
        *to = code;
        StoreBigEndian(to + 1, value);
    }

    void WriteLength(ECode code8, ECode code16, ECode code32, size_t length) {
        if (length <= std::numeric_limits<uint8_t>::max()) {
            WriteCoded(code8, static_cast<uint8_t>(length));
        } else {
            WriteLength(code16, code32, length);
        }
    }
    void WriteLength(ECode code16, ECode code32, size_t length) {
        if (length <= std::numeric_limits<uint16_t>::max()) {
            WriteCoded(code16, static_cast<uint16_t>(length));
        } else {
            WriteCoded(code32, static_cast<uint32_t>(length));
        }
    }
    void WriteCollectionHeader(ECode small, ECode code16, ECode code32, size_t count) {
        if (count < 16) {
            *Add(1) = static_cast<uint8_t>(small + count);
        } else {
            WriteLength(code16, code32, count);
        }
    }

    std::vector<uint8_t> _bytes; // allocated memory, of which `_size` bytes are used
    size_t _size = 0;
};

} // namespace net
