#pragma once

#include <cstdint>

/// Numbers of 16 bits, as coordinates travel.
namespace net::HalfHelper {

/// Cut, not rounded: the rest of the digits is lost.
uint16_t SingleToUshort(float value);
/// Exact.
float UShortToSingle(uint16_t half);

} // namespace net::HalfHelper
