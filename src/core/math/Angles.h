#pragma once

#include <cmath>

namespace core {

inline constexpr float RadiansPerDegree = 0.017453292f;
inline constexpr float DegreesPerRadian = 57.29578f;

/// Returns the signed difference between two angles in degrees, the shorter way round.
inline float DeltaAngle(float from, float to) {
    return std::remainder(to - from, 360.0f);
}

// Calculates in double precision and rounds the result, so that every device in a match gets the same float.
namespace trig {

inline float Sin(float radians) {
    return static_cast<float>(std::sin(static_cast<double>(radians)));
}
inline float Cos(float radians) {
    return static_cast<float>(std::cos(static_cast<double>(radians)));
}
inline float Asin(float sine) {
    return static_cast<float>(std::asin(static_cast<double>(sine)));
}
inline float Acos(float cosine) {
    return static_cast<float>(std::acos(static_cast<double>(cosine)));
}
inline float Atan2(float y, float x) {
    return static_cast<float>(std::atan2(static_cast<double>(y), static_cast<double>(x)));
}

} // namespace trig
} // namespace core
