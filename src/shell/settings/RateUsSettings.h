#pragma once

#include <boost/describe.hpp>

#include <cstdint>

namespace shell {

/// The record "RateUsSettings": whom the game may ask for a rating, and how often.
struct RateUsSettings {
    static constexpr const char* ConfigName = "RateUsSettings";

    // A player is asked once either of the two is exceeded
    int32_t MinPlayerRank = 3;
    int32_t MinPlayerBattles = 5;
    int32_t WindowsRespawnRate = 72; // hours between two questions
};
BOOST_DESCRIBE_STRUCT(RateUsSettings, (), (MinPlayerRank, MinPlayerBattles, WindowsRespawnRate))

} // namespace shell
