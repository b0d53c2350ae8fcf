#pragma once

#include <cstddef>
#include <cstdint>
#include <type_traits>

// The part of MessagePack that the game uses: the meaning of a value's first byte. Numbers are big-endian.

namespace net {

enum ECode : uint8_t {
    SmallMap = 0x80,   // plus the count, up to 15
    SmallArray = 0x90, // plus the count, up to 15
    SmallText = 0xA0,  // plus the length, up to 31
    Null = 0xC0,
    False = 0xC2,
    True = 0xC3,
    Extended8 = 0xC7,
    Extended16 = 0xC8,
    Extended32 = 0xC9,
    Float32 = 0xCA,
    Float64 = 0xCB,
    Unsigned8 = 0xCC,
    Unsigned16 = 0xCD,
    Unsigned32 = 0xCE,
    Signed8 = 0xD0,
    Signed16 = 0xD1,
    Signed32 = 0xD2,
    Extended1Byte = 0xD4,
    Extended2Bytes = 0xD5,
    Extended4Bytes = 0xD6,
    Extended8Bytes = 0xD7,
    Extended16Bytes = 0xD8,
    Text8 = 0xD9,
    Text16 = 0xDA,
    Text32 = 0xDB,
    Array16 = 0xDC,
    Array32 = 0xDD,
    Map16 = 0xDE,
    Map32 = 0xDF,
    SmallNegative = 0xE0 // stands for -32; the codes after it stand for -31 to -1
};

constexpr int32_t MinSmall = -32; // smallest number that fits into the code byte itself
constexpr int32_t MaxSmall = 127; // largest number that fits into the code byte itself

template <class T>
void StoreBigEndian(uint8_t* to, T value) {
    const auto bits = static_cast<std::make_unsigned_t<T>>(value);
    for (size_t i = 0; i < sizeof(T); ++i) {
        to[i] = static_cast<uint8_t>(bits >> 8 * (sizeof(T) - 1 - i));
    }
}

template <class T>
T LoadBigEndian(const uint8_t* from) {
    std::make_unsigned_t<T> bits = 0;
    for (size_t i = 0; i < sizeof(T); ++i) {
        bits |= static_cast<std::make_unsigned_t<T>>(static_cast<std::make_unsigned_t<T>>(from[i])
                                                     << 8 * (sizeof(T) - 1 - i));
    }
    return static_cast<T>(bits);
}

} // namespace net
