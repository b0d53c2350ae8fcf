#pragma once

#include <cstddef>
#include <cstdint>
#include <span>

// The frame around each message: the protocol's version (32 bits), a "compressed" bit that is never set, the payload's
// length (32 bits) and the payload. Because of the single bit, the payload isn't aligned to bytes.

namespace net {

constexpr size_t FrameOverhead = 9;

/// Writes the frame, which must be FrameOverhead bytes longer than the payload.
void WriteFrame(uint32_t version, std::span<const uint8_t> payload, std::span<uint8_t> frame);

/// Returns the protocol version in a frame. Throws if the data is too short for a frame.
uint32_t ReadFrameVersion(std::span<const uint8_t> frame);
/// Returns the payload, decoded in place: it overwrites the frame. Throws if the payload's length exceeds the frame.
/// Call ReadFrameVersion first, because it checks that the data is long enough for a frame.
std::span<const uint8_t> ReadFramePayload(std::span<uint8_t> frame);

} // namespace net
