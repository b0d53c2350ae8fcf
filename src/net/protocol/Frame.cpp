/*
 * Packs a payload into a frame and unpacks it again. The single bit after the version shifts
 * everything behind it by one bit, so both directions move whole 64-bit words first and then the
 * remaining bytes, passing one bit across each boundary.
 */
#include "net/protocol/Frame.h"

#include "core/Errors.h"
#include "core/text/Format.h"

#include <bit>
#include <cstring>

namespace net {

static_assert(std::endian::native == std::endian::little, "frames are little-endian, and so must be the machine");

// The bytes before this place hold the version, the single bit and the lower 31 bits of the
// length. The length's highest bit is the lowest bit of the byte here.
constexpr size_t PayloadPlace = 8;

template <class T>
static T Load(const uint8_t* from) {
    // Copying avoids a cast to T*, which would need aligned data.
    T value;
    std::memcpy(&value, from, sizeof(T));
    return value;
}

template <class T>
static void Store(uint8_t* to, T value) {
    std::memcpy(to, &value, sizeof(T));
}

void WriteFrame(uint32_t version, std::span<const uint8_t> payload, std::span<uint8_t> frame) {
    Store(frame.data(), version);
    // The shift leaves the lowest bit 0 for "compressed": a length of 5 is stored as 10.
    Store(frame.data() + 4, static_cast<uint32_t>(payload.size()) << 1);

    const uint8_t* from = payload.data();
    uint8_t* to = frame.data() + PayloadPlace;
    size_t left = payload.size();
    // The bit that moves into the next byte; at first the highest bit of the length, which is never set.
    uint64_t carry = 0;
    for (; left >= 8; left -= 8, from += 8, to += 8) {
        const auto word = Load<uint64_t>(from);
        Store(to, word << 1 | carry);
        carry = word >> 63;
    }
    // For example, the payload bytes 81 01 (hexadecimal) become 02 03 00.
    for (; left > 0; --left, ++from, ++to) {
        *to = static_cast<uint8_t>(*from << 1 | carry);
        carry = *from >> 7;
    }
    *to = static_cast<uint8_t>(carry);
}

uint32_t ReadFrameVersion(std::span<const uint8_t> frame) {
    if (frame.size() < FrameOverhead) {
        throw core::EndOfStreamError(core::Format("Unexpected end of stream at position {0}", frame.size()));
    }
    return Load<uint32_t>(frame.data());
}

std::span<const uint8_t> ReadFramePayload(std::span<uint8_t> frame) {
    const uint32_t length = Load<uint32_t>(frame.data() + 4) >> 1 | (frame[PayloadPlace] & 1u) << 31;
    // The subtraction is unsigned and would wrap for a frame shorter than FrameOverhead.
    if (length > frame.size() - FrameOverhead) {
        throw core::EndOfStreamError(core::Format("Unexpected end of stream at position {0}", frame.size()));
    }
    uint8_t* at = frame.data() + PayloadPlace;
    size_t left = length;
    for (; left >= 8; left -= 8, at += 8) {
        // Moving upwards keeps at[8] undecoded until its lowest bit has been used here. Since this
        // changes the frame, a frame can be decoded only once.
        Store(at, Load<uint64_t>(at) >> 1 | static_cast<uint64_t>(at[8]) << 63);
    }
    for (; left > 0; --left, ++at) {
        *at = static_cast<uint8_t>(*at >> 1 | at[1] << 7);
    }
    return frame.subspan(PayloadPlace, length);
}

} // namespace net
