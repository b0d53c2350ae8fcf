#pragma once

#include <cstdint>

namespace app {

/// Plays matches in which an AI controls the person, and prints how the other players behave: how often teammates block
/// the person's bullets, and how bots turn.
void PrintTeammateStats(int32_t matches);

} // namespace app
