#pragma once

#include <cstdint>
#include <string>

namespace app {

struct TableSettings {
    int32_t matches = 40; // for each line
    int32_t firstSeed = 1;
    int32_t processes = 2;         // that play at once
    std::string part;              // of a mode's name: only its lines
    int32_t wins = -1;             // in place of the table's lines, one for each mode after so many victories
    std::string skill = "Veteran"; // the kind of bot that plays as well as most people
};

/// Lets players of several skills play matches of each mode after so many victories, and prints how they fare, and what
/// it pays.
void PrintTable(const TableSettings& settings);

} // namespace app
