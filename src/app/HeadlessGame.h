#pragma once

#include <cstdint>
#include <string>

namespace app {

/// Plays a match of ten without a window for some seconds of game time. Returns its story, and last a hash of its
/// state: the same seed and seconds give the same text.
std::string RunHeadless(float seconds, int32_t seed);

} // namespace app
