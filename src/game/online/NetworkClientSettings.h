#pragma once

#include <boost/describe.hpp>

#include <cstdint>

namespace game {

/// How a client applies the states that it is told.
enum class EWorldStatesApplyType : int32_t {
    None = -1, // like the next one
    WithoutInterpolation,
    InterpolationBuffer,
    InterpolationLerp,
    OldReceived
};
BOOST_DESCRIBE_ENUM(EWorldStatesApplyType, None, WithoutInterpolation, InterpolationBuffer, InterpolationLerp,
                    OldReceived)

/// Settings that may change while a match is played.
struct NetworkClientSettings {
    EWorldStatesApplyType EnableInterpolation = EWorldStatesApplyType::InterpolationBuffer;
};
BOOST_DESCRIBE_STRUCT(NetworkClientSettings, (), (EnableInterpolation))

} // namespace game
