#pragma once

#include <cstdint>

namespace app {

/// Plays matches in all modes, and prints how often bots behave like machines. Lists the worst cases with their seed
/// and time.
void PrintBotHabits(int32_t matches);

/// Surprises bots from behind in many places, and prints whether and when they react.
void PrintReactions(int32_t tries);

} // namespace app
