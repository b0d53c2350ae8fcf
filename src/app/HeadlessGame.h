#pragma once

#include <cstdint>
#include <string>

namespace app {

/// Composes the game without a window, runs it for some seconds of game time and takes it down. Returns what ran, in
/// its order, and last a hash of the state: the same seed and seconds give the same text.
std::string RunHeadless(float seconds, int32_t seed);

} // namespace app
