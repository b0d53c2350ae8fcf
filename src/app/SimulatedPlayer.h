#pragma once

#include "app/Earnings.h"

#include <cstdint>
#include <string>

namespace app {

/// Whom a bot stands in for where a match is tried out.
struct SimulatedPlayer {
    int32_t wins = 0;
    std::string skill = "Recruit";              // the kind of bot that plays as well; this one is a beginner
    const PersistentProfile* profile = nullptr; // with its wins; null for somebody who has nothing
};

/// Lets a bot play a match without the application as that person of team Bravo would, with the company and the help
/// that its wins bring.
void AddSimulatedPlayer(core::Container& match, const SimulatedPlayer& player);

} // namespace app
