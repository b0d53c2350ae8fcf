#pragma once

#include "core/math/Vectors.h"

#include <boost/describe.hpp>

#include <cstdint>

namespace weapons {

/// Component: how far aimed shots have moved a player's look, in degrees.
struct Recoil {
    core::Vector2 CurrentImpulse;
    core::Vector2 PrevImpulse; // the part of the look that it makes up now
    float ShotTimer = 0;       // seconds in which another shot still counts as one of the series
    int32_t ShotCounter = 0;   // of the series
};

struct RecoilSettings {
    float MaxMagnitude = 70;          // degrees
    float RecoilReturnPower = 25;     // degrees a second
    float ShotsTurnTimer = 0.3f;      // seconds between the shots of a series
    int32_t RecoilTurnMaxNumber = 10; // shots after which a series kicks no harder
};
BOOST_DESCRIBE_STRUCT(RecoilSettings, (), (MaxMagnitude, RecoilReturnPower, ShotsTurnTimer, RecoilTurnMaxNumber))

} // namespace weapons
