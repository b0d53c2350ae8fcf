#pragma once

#include "app/Earnings.h"

#include <cstdint>
#include <string>

namespace app {

/// A person who is simulated by a bot in a test match.
struct SimulatedPlayer {
    int32_t wins = 0;
    std::string skill = "Recruit";              // kind of bot that plays as well as the person; Recruit is a beginner
    const PersistentProfile* profile = nullptr; // includes the wins; null for a player without belongings
};

/// Adds a bot to team Bravo that plays in place of this person, so that matches can be simulated without the whole
/// application. The person's wins decide which opponents it meets and how much help it gets.
void AddSimulatedPlayer(core::Container& match, const SimulatedPlayer& player);

} // namespace app
