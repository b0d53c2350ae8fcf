#pragma once

#include "core/math/Geometry.h"
#include "platform/drawing/DrawList.h"

#include <array>
#include <optional>

namespace platform {

/// Maps the view of a camera to a picture.
struct Projection {
    Projection(const CameraView& camera, Vector2 size);

    /// Returns pixels from the picture's lower left corner, and the depth in metres; nullopt for points behind the
    /// camera.
    std::optional<core::Vector3> WorldToScreen(const core::Vector3& point) const;

    CameraView camera;
    Vector2 size;
    float x; // half the width of the view, at a distance of one metre
    float y; // half the height of the view at a distance of one metre; negative for textures, whose rows go down
    core::Matrix4 viewProjection;
};

/// The volume that a view covers.
class Frustum {
public:
    explicit Frustum(const core::Matrix4& viewProjection);

    /// Whether any part of a sphere may be visible.
    bool Sees(const core::Vector3& center, float radius) const;
    /// Whether any part of a box may be visible, now or while it moves along `movement`.
    bool Sees(const BoundingBox& bounds, const core::Vector3& movement = {}) const;

private:
    std::array<core::Plane, 6> _planes; // their normals point inwards
};

/// Returns the rotation that looks along a unit vector, which may even point straight up or down.
core::Quaternion LookAlong(const btVector3& forward);

/// Returns the matrix that transforms from world space to view space.
core::Matrix4 ViewMatrix(const core::Vector3& position, const core::Quaternion& rotation);

} // namespace platform
