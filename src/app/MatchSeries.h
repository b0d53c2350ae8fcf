#pragma once

#include "app/HeadlessGame.h"

#include <optional>
#include <vector>

namespace app {

struct SeriesSettings {
    std::vector<game::EGameMode> modes;
    std::string variant;   // empty for the standard variant
    std::string map;       // empty for any map
    int32_t matches = 100; // per mode, each with a seed of its own
    int32_t firstSeed = 1;
    bool hasIdlePerson = false; // one of the players does nothing
    bool hovers = false;        // the idle player flies whenever possible
    // Earlier wins of a simulated beginner, who replaces the first player; nullopt for none.
    std::optional<int32_t> beginnersWins;
};

/// Plays many matches with bots, as many in parallel as the machine has cores. Prints a line for each mode with the
/// winners, averages and the bots' mistakes.
void RunSeries(const SeriesSettings& settings, const PrintLine& print);

} // namespace app
