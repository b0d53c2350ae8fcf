/*
 * Turns a camera into matrices, and tests what it can see. Projection combines ViewMatrix and
 * Perspective into `viewProjection`, and a Frustum takes its six planes from such a matrix.
 * Products apply from left to right, with translation in the last row. Frustum tests one plane at
 * a time, so it may accept things that are just outside a corner of the view.
 */
#include "platform/drawing/Projection.h"

#include "core/math/Angles.h"
#include "core/math/QuaternionUtility.h"

#include <algorithm>

namespace platform {

namespace {

/// Returns a projection for views that look along +z.
core::Matrix4 Perspective(float lensX, float lensY, float nearest, float farthest) {
    // After the division by w, which is the view's z, depth is -1 at `nearest` and 1 at
    // `farthest`. With 1 and 3, a z of 2 gives (2 * 2 - 3) / 2 = 0.5.
    core::Matrix4 projection;
    projection.m[0][0] = 1 / lensX;
    projection.m[1][1] = 1 / lensY;
    projection.m[2][2] = (farthest + nearest) / (farthest - nearest);
    projection.m[2][3] = 1;
    projection.m[3][2] = -2 * farthest * nearest / (farthest - nearest);
    projection.m[3][3] = 0;
    return projection;
}

} // namespace

core::Matrix4 ViewMatrix(const core::Vector3& position, const core::Quaternion& rotation) {
    return core::MatrixUtility::Transformation({1, 1, 1}, rotation, position).Inverse();
}

core::Quaternion LookAlong(const btVector3& forward) {
    // Within about 8 degrees of the vertical, the y axis is too close to `forward` to tell which
    // way is up.
    const bool isUpright = std::abs(forward.y()) > 0.99f;
    return core::QuaternionUtility::LookRotation(forward, isUpright ? core::Vector3(0, 0, 1) : core::Vector3(0, 1, 0));
}

Frustum::Frustum(const core::Matrix4& viewProjection) {
    core::Matrix4 depthFromZero; // maps the depth range from -w..w to 0..w
    depthFromZero.m[2][2] = depthFromZero.m[3][2] = 0.5f;
    auto& [near, far, left, right, top, bottom] = _planes;
    core::PlaneUtility::GetPlanesFromMatrix(viewProjection * depthFromZero, near, far, left, right, top, bottom);
}

bool Frustum::Sees(const core::Vector3& center, float radius) const {
    return std::ranges::all_of(_planes, [&](const core::Plane& plane) {
        // Moving the plane outwards by the radius reduces the sphere to its centre.
        return core::PlaneUtility::GetSide({plane.Normal, plane.D + radius}, center);
    });
}

bool Frustum::Sees(const BoundingBox& bounds, const core::Vector3& movement) const {
    return std::ranges::all_of(_planes, [&](const core::Plane& plane) {
        // Takes whichever end of the movement lies further inside this plane.
        const float nearest = plane.Normal.dot(bounds.center) + std::max(plane.Normal.dot(movement), 0.0f);
        return nearest + plane.D >= -plane.Normal.absolute().dot(bounds.halfSize);
    });
}

// The matrix reads `x` and `y`, so they must stay declared before it.
Projection::Projection(const CameraView& camera, Vector2 size)
    : camera(camera),
      size(size),
      x(std::tan(camera.fieldOfView * core::RadiansPerDegree / 2) * size.x / size.y),
      y(std::tan(camera.fieldOfView * core::RadiansPerDegree / 2) * (camera.target ? -1 : 1)),
      viewProjection(ViewMatrix(camera.position, camera.rotation) *
                     Perspective(x, y, camera.nearest, camera.farthest)) {}

std::optional<core::Vector3> Projection::WorldToScreen(const core::Vector3& point) const {
    const btVector3 seen = quatRotate(camera.rotation.inverse(), point - camera.position);
    if (seen.z() < camera.nearest) {
        return std::nullopt;
    }
    // With 200 pixels across and a lens `x` of 2, a point 1 to the right at depth 2 lands on 200 *
    // (0.5 + 0.5 / 4) = 125. The absolute value makes rows count upwards for textures too.
    return core::Vector3(size.x * (0.5f + 0.5f * seen.x() / (seen.z() * x)),
                         size.y * (0.5f + 0.5f * seen.y() / (seen.z() * std::abs(y))), seen.z());
}

} // namespace platform
