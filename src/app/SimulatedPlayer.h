#pragma once

#include "app/Earnings.h"

#include <cstdint>
#include <string>

namespace app {

/// A person who is simulated by a bot in a test match.
struct SimulatedPlayer {
    int32_t wins = 0;
    std::string skill = "Recruit";              // kind of bot that plays in the person's place; Recruit is a beginner
    const PersistentProfile* profile = nullptr; // saved progress, used instead of `wins`; null if there is none
};

/// Adds a bot that plays in place of this person (on team Bravo, if the mode has teams), so that matches can be
/// simulated without the whole application. The person's wins decide which opponents the bot meets and how much help it
/// gets.
void AddSimulatedPlayer(core::Container& match, const SimulatedPlayer& player);

} // namespace app
