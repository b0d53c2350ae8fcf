#pragma once

#include <cstdint>

namespace app {

/// Plays matches in which AI controls the human player, and prints how the others behave: how often teammates block
/// that player's bullets, and how bots turn.
void PrintTeammateStats(int32_t matches);

} // namespace app
