#pragma once

#include "battle/cameras/Cameras.h"
#include "core/math/Angles.h"

namespace battle::CameraExtensions {

/// Returns the horizontal field of view in degrees. `aspect` is the picture's width divided by its height.
inline float HorizontalFov(float verticalFov, float aspect) {
    return 2 * std::atan(std::tan(verticalFov * core::RadiansPerDegree / 2) * aspect) * core::DegreesPerRadian;
}
inline float HorizontalFov(const ICameraController& camera) {
    return HorizontalFov(camera.FieldOfView(), camera.Aspect());
}

} // namespace battle::CameraExtensions
