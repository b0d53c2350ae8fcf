#pragma once

#include <cstdint>
#include <string>

namespace app {

struct TableSettings {
    int32_t matches = 40; // for each line of the table
    int32_t firstSeed = 1;
    int32_t processes = 2; // number of matches that run in parallel
    std::string part;      // prints only modes whose name starts with this
    std::string variant;   // of the modes; empty for the standard variant
    int32_t wins = -1;     // if set, prints a line for each mode after this many victories, instead of the usual lines
    std::string skill = "Veteran"; // kind of bot that plays in the person's place
};

/// Simulates players of different skill in each mode after different numbers of victories, and prints how well they do
/// and what they earn.
void PrintTable(const TableSettings& settings);

} // namespace app
