#pragma once

#include "core/math/Geometry.h"
#include "platform/drawing/DrawList.h"

#include <array>
#include <optional>

namespace platform {

/// How what a camera sees fills a picture.
struct Projection {
    Projection(const CameraView& camera, Vector2 size);

    /// Pixels from the picture's lower left corner, and the depth in metres; nothing for points behind the eye.
    std::optional<core::Vector3> WorldToScreen(const core::Vector3& point) const;

    CameraView camera;
    Vector2 size;
    float x; // half of the picture's width and height, one metre ahead
    float y; // negative for textures, whose rows go down
    core::Matrix4 viewProjection;
};

/// What lies within a view's sides.
class Frustum {
public:
    explicit Frustum(const core::Matrix4& viewProjection);

    /// Whether any of a ball may be seen.
    bool Sees(const core::Vector3& center, float radius) const;
    /// Whether any of it may be seen, or would be somewhere on a way.
    bool Sees(const BoundingBox& thing, const core::Vector3& way = {}) const;

private:
    std::array<core::Plane, 6> _planes; // their normals point inwards
};

/// Looks along a direction of length 1, also straight up or down.
core::Quaternion LookAlong(const btVector3& forward);

/// The matrix that leads from the world to a view of it.
core::Matrix4 ViewMatrix(const core::Vector3& position, const core::Quaternion& rotation);

} // namespace platform
