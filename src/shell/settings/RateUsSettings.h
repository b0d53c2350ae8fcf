#pragma once

#include <boost/describe.hpp>

#include <cstdint>

namespace shell {

/// The record "RateUsSettings": which players the game asks for a rating, and how often.
struct RateUsSettings {
    static constexpr const char* ConfigName = "RateUsSettings";

    // Players are only asked for a rating once they exceed one of these two limits.
    int32_t MinPlayerRank = 3;
    int32_t MinPlayerBattles = 5;
    int32_t WindowsRespawnRate = 72; // minimum hours between two requests
};
BOOST_DESCRIBE_STRUCT(RateUsSettings, (), (MinPlayerRank, MinPlayerBattles, WindowsRespawnRate))

} // namespace shell
