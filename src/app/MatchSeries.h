#pragma once

#include "app/HeadlessGame.h"

#include <optional>
#include <vector>

namespace app {

struct SeriesSettings {
    std::vector<game::EGameMode> modes;
    std::string variant;   // empty for the usual one
    std::string map;       // empty for any
    int32_t matches = 100; // of each mode, with a seed each
    int32_t firstSeed = 1;
    bool hasIdlePerson = false;           // among them
    bool hovers = false;                  // that person, whenever it can
    std::optional<int32_t> beginnersWins; // of a beginner among them, on team Bravo
};

/// Plays many matches of bots, as many at once as the machine has cores, and tells a line for each mode: who won,
/// how it went on average, and what bots did wrong.
void RunSeries(const SeriesSettings& settings, const PrintLine& print);

} // namespace app
