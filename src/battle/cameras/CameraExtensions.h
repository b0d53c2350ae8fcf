#pragma once

#include "battle/cameras/Cameras.h"
#include "core/math/Angles.h"

namespace battle::CameraExtensions {

/// Degrees from side to side of a picture that is `aspect` times as wide as high.
inline float HorizontalFov(float verticalFov, float aspect) {
    return 2 * std::atan(std::tan(verticalFov * core::RadiansPerDegree / 2) * aspect) * core::DegreesPerRadian;
}
inline float HorizontalFov(const ICameraController& camera) {
    return HorizontalFov(camera.FieldOfView(), camera.Aspect());
}

} // namespace battle::CameraExtensions
