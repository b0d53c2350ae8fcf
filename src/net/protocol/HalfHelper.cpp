/*
 * Converts between 32-bit and 16-bit floats by moving sign, exponent and digits separately, with
 * special cases for infinity, NaN and very small numbers.
 */
#include "net/protocol/HalfHelper.h"

#include <bit>

namespace net::HalfHelper {

constexpr uint32_t Infinity = 0x7C00;

uint16_t SingleToUshort(float value) {
    const auto bits = std::bit_cast<uint32_t>(value);
    const uint32_t sign = bits >> 16 & 0x8000;
    const uint32_t digits = bits & 0x7FFFFF;
    const int exponent = static_cast<int>(bits >> 23 & 0xFF) - 127;

    uint32_t half = 0;
    if (exponent == 128) {
        half = Infinity + (digits >> 13); // infinity or NaN
    } else if (exponent > 15) {
        // 65536 and above become infinity.
        half = Infinity;
    } else if (exponent >= -14) {
        // Changes the exponent's bias from 127 to 15, so 1.0 becomes 0x3C00.
        half = static_cast<uint32_t>(exponent + 15) << 10 | digits >> 13;
    } else if (exponent >= -24) {
        // Subnormal halves have no implicit leading bit, so it is added here. 2^-24 gives 1;
        // anything smaller stays zero.
        half = (0x800000 | digits) >> (-exponent - 1);
    }
    return static_cast<uint16_t>(sign | half);
}

float UShortToSingle(uint16_t half) {
    const uint32_t sign = (half & 0x8000u) << 16;
    const uint32_t digits = half & 0x3FFu;
    const uint32_t exponent = half >> 10 & 0x1Fu;

    if (exponent == 0) {
        const float small = static_cast<float>(digits) * 0x1p-24f;
        // Setting the sign as a bit preserves negative zero.
        return std::bit_cast<float>(sign | std::bit_cast<uint32_t>(small));
    }
    const uint32_t wideExponent = exponent == 31 ? 255 : exponent + 127 - 15;
    return std::bit_cast<float>(sign | wideExponent << 23 | digits << 13);
}

} // namespace net::HalfHelper
