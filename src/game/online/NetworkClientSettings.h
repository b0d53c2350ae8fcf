#pragma once

#include <boost/describe.hpp>

#include <cstdint>

namespace game {

/// How a client applies the world states it receives.
enum class EWorldStatesApplyType : int32_t {
    None = -1, // same as WithoutInterpolation
    WithoutInterpolation,
    InterpolationBuffer,
    InterpolationLerp,
    OldReceived
};
BOOST_DESCRIBE_ENUM(EWorldStatesApplyType, None, WithoutInterpolation, InterpolationBuffer, InterpolationLerp,
                    OldReceived)

/// Settings that can be changed during a match.
struct NetworkClientSettings {
    EWorldStatesApplyType EnableInterpolation = EWorldStatesApplyType::InterpolationBuffer;
};
BOOST_DESCRIBE_STRUCT(NetworkClientSettings, (), (EnableInterpolation))

} // namespace game
