#pragma once

#include <cstdint>

namespace app {

/// Plays so many matches, in which a bot's mind leads the person, and tells how its company is: how often friends stop
/// its bullets, and how bots turn.
void PrintTeammateStats(int32_t matches);

} // namespace app
