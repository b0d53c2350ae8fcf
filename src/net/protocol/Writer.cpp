#include "net/protocol/Writer.h"

#include <algorithm>

namespace net {

void Writer::Grow(size_t count) {
    constexpr size_t Smallest = 256;
    _bytes.resize(std::max({Smallest, _bytes.size() * 2, _size + count}));
}

void Writer::EndExtendedType(size_t begin, uint8_t typeCode) {
    const size_t length = _size - begin;
    const bool isFixed = length <= 16 && std::has_single_bit(length);
    const size_t lengthBytes = isFixed ? 0 : length <= 0xFF ? 1 : length <= 0xFFFF ? 2 : 4;
    const size_t header = 2 + lengthBytes;

    Add(header);
    uint8_t* to = _bytes.data() + begin;
    std::memmove(to + header, to, length);
    if (isFixed) {
        *to = static_cast<uint8_t>(Extended1Byte + std::countr_zero(length));
    } else if (lengthBytes == 1) {
        *to = Extended8;
        to[1] = static_cast<uint8_t>(length);
    } else if (lengthBytes == 2) {
        *to = Extended16;
        StoreBigEndian(to + 1, static_cast<uint16_t>(length));
    } else {
        *to = Extended32;
        StoreBigEndian(to + 1, static_cast<uint32_t>(length));
    }
    to[header - 1] = typeCode;
}

} // namespace net
