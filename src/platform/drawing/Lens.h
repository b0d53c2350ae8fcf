#pragma once

#include "core/math/Matrix4.h"
#include "platform/drawing/DrawList.h"

#include <optional>

namespace platform {

/// How what a camera sees fills a picture.
struct Lens {
    Lens(const CameraView& camera, Vector2 size);

    /// Pixels from the picture's lower left corner, and the depth in metres; nothing for points behind the eye.
    std::optional<core::Vector3> ToPicture(const core::Vector3& point) const;

    CameraView camera;
    Vector2 size;
    float x; // half of the picture's width and height, one metre ahead
    float y; // negative for textures, whose rows go down
    core::Matrix4 viewProjection;
};

/// From the world to a view of it.
core::Matrix4 ViewMatrix(const core::Vector3& position, const core::Quaternion& rotation);

} // namespace platform
