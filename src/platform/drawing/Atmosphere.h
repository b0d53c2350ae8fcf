#pragma once

#include "platform/drawing/Color.h"

#include <boost/describe.hpp>

namespace platform {

/// Outdoor light and fog.
struct Atmosphere {
    enum class Fog {
        Linear,            // none up to `from`, complete from `to` on
        Exponential,       // the fog hides about two thirds at `to`
        ExponentialSquared // like Exponential, but clearer nearby
    };
    BOOST_DESCRIBE_NESTED_ENUM(Fog, Linear, Exponential, ExponentialSquared)

    Fog fog = Fog::Exponential;
    float from = 0; // metres; the air is clear up to here, and farther if the camera is above the ground
    float to = 400;
    Color fogColor{0.707f, 0.8f, 0.894f};
    Color sunlight{1, 0.933f, 0.825f};
    Color sky; // multiplies the sky's own colours
};

} // namespace platform
