#pragma once

#include <cstdint>

namespace app {

/// Plays matches with keyboard and mouse, and prints how often teammates are in the player's way.
void PrintPersonalSpace(int32_t matches);

} // namespace app
