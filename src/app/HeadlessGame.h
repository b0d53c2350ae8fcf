#pragma once

#include <string>

namespace app {

/// Composes the game without a window, runs it for some seconds of game time and takes it down. Returns what ran, in
/// its order.
std::string RunHeadless(float seconds);

} // namespace app
