#pragma once

#include <cstdint>

/// Floating-point numbers of 16 bits, for sending coordinates.
namespace net::HalfHelper {

/// Truncates the number instead of rounding it.
uint16_t SingleToUshort(float value);
/// Converts the number without loss.
float UShortToSingle(uint16_t half);

} // namespace net::HalfHelper
