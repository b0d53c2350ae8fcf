#pragma once

#include "core/math/Vectors.h"

#include <boost/describe.hpp>

#include <cstdint>

namespace weapons {

/// Component: how far the recoil of aimed shots has turned a player's view, in degrees.
struct Recoil {
    core::Vector2 CurrentImpulse;
    core::Vector2 PrevImpulse; // the part that is already included in the view direction
    float ShotTimer = 0;       // seconds left for another shot to continue the series
    int32_t ShotCounter = 0;   // shots in the current series
};

struct RecoilSettings {
    float MaxMagnitude = 70;          // degrees
    float RecoilReturnPower = 25;     // degrees per second
    float ShotsTurnTimer = 0.3f;      // longest time between the shots of a series, in seconds
    int32_t RecoilTurnMaxNumber = 10; // shots after which the recoil stops growing
};
BOOST_DESCRIBE_STRUCT(RecoilSettings, (), (MaxMagnitude, RecoilReturnPower, ShotsTurnTimer, RecoilTurnMaxNumber))

} // namespace weapons
