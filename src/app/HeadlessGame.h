#pragma once

#include <cstdint>
#include <functional>
#include <string_view>

namespace app {

/// Takes a finished line, with its line break.
using TellLine = std::function<void(std::string_view line)>;

/// Plays a match of ten without a window for some seconds of game time. Tells its story as it happens, and last a hash
/// of its state: the same seed and seconds give the same lines.
void RunHeadless(float seconds, int32_t seed, const TellLine& tell);

} // namespace app
