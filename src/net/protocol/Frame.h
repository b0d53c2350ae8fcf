#pragma once

#include <cstddef>
#include <cstdint>
#include <span>

// What goes over the line for each message: the protocol's version (32 bits), a bit for "compressed", which is never
// set, the payload's length (32 bits) and the payload. Nothing is aligned, so the payload lies one bit off.

namespace net {

constexpr size_t FrameOverhead = 9;

/// The frame is FrameOverhead bytes longer than the payload.
void WriteFrame(uint32_t version, std::span<const uint8_t> payload, std::span<uint8_t> frame);

/// What is too short to be a frame is an error.
uint32_t ReadFrameVersion(std::span<const uint8_t> frame);
/// The payload in its place in the frame, which is spoilt by that. A length that the frame can't hold is an error.
std::span<const uint8_t> ReadFramePayload(std::span<uint8_t> frame);

} // namespace net
