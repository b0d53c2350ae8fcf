#pragma once

#include <cstdint>
#include <string>

namespace app {

struct EveningSettings {
    int32_t evenings = 3;
    std::string skill = "Veteran"; // kind of bot that plays in the person's place
    int32_t firstSeed = 1;
};

/// Simulates a new player who plays eight matches every evening and makes use of everything earned. After each match,
/// prints the result, the rewards, and what the player can earn next.
void PlayEvenings(const EveningSettings& settings);

} // namespace app
