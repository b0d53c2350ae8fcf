#pragma once

#include <cmath>

/// Floats compared with a tolerance. A magnitude of exactly the tolerance is neither zero nor not zero.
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
