#pragma once

#include <cmath>

/// Comparisons with a tolerance. A value of exactly EPSILON counts as neither zero nor non-zero.
namespace core::FloatExtension {

inline constexpr float EPSILON = 0.001f;

inline bool IsZero(float value) {
    return std::abs(value) < EPSILON;
}
inline bool NotZero(float value) {
    return std::abs(value) > EPSILON;
}
inline bool Equal(float a, float b, float epsilon = EPSILON) {
    return std::abs(a - b) < epsilon;
}

} // namespace core::FloatExtension
