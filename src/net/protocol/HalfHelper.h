#pragma once

#include <cstdint>

/// 16-bit floating-point numbers, for sending coordinates.
namespace net::HalfHelper {

/// Converts the number to a half-precision float, truncating instead of rounding.
uint16_t SingleToUshort(float value);
/// Converts the number without loss.
float UShortToSingle(uint16_t half);

} // namespace net::HalfHelper
