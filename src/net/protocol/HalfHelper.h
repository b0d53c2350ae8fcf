#pragma once

#include <cstdint>

/// Numbers of 16 bits, as coordinates travel.
namespace net::HalfHelper {

/// Cuts a number rather than rounds it: the rest of the digits is lost.
uint16_t SingleToUshort(float value);
/// Reads a number exactly.
float UShortToSingle(uint16_t half);

} // namespace net::HalfHelper
