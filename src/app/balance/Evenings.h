#pragma once

#include <cstdint>
#include <string>

namespace app {

struct EveningSettings {
    int32_t evenings = 3;
    std::string skill = "Veteran"; // the kind of bot that plays as well
    int32_t firstSeed = 1;
};

/// Lets somebody who is new play eight matches every evening, with all that they bring and what can be had for it, and
/// tells after each match what came of it and what lies ahead.
void PlayEvenings(const EveningSettings& settings);

} // namespace app
