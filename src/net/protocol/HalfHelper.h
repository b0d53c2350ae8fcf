#pragma once

#include <cstdint>

/// 16-bit floating-point numbers, for sending coordinates.
namespace net::HalfHelper {

/// Truncates the number instead of rounding it.
uint16_t SingleToUshort(float value);
/// Converts the number without loss.
float UShortToSingle(uint16_t half);

} // namespace net::HalfHelper
