#pragma once

#include "core/math/Angles.h"
#include "core/math/Vectors.h"
#include "platform/drawing/DebugLines.h"

namespace physics {

/// Draws wireframe shapes with debug lines. The pose applies scale first, then rotation, then position.
class BUtility {
public:
    static constexpr float Two_PI = 6.2831855f;
    static constexpr float RADS_PER_DEG = core::RadiansPerDegree;
    static constexpr float SQRT12 = 0.70710677f;

    struct Pose {
        core::Vector3 position;
        core::Quaternion rotation;
        core::Vector3 scale{1, 1, 1};

        core::Vector3 operator*(const btVector3& point) const { return quatRotate(rotation, point * scale) + position; }
    };

    BUtility(platform::DebugLines& lines, const platform::Color& color) : _lines(lines), _color(color) {}

    void DrawLine(const core::Vector3& from, const core::Vector3& to) { _lines.AddLine(from, to, _color); }
    /// Draws a line from begin to end with `res` + 2 crosses on it.
    void DebugDrawRope(const Pose& pose, const core::Vector3& begin, const core::Vector3& end, int res);
    void DebugDrawSphere(const Pose& pose, float radius);
    /// Draws the surface between four corners as a grid of `resX` by `resY` points.
    void DebugDrawPatch(const Pose& pose, const core::Vector3& c00, const core::Vector3& c01, const core::Vector3& c10,
                        const core::Vector3& c11, int resX, int resY);
    /// Draws a box from -maxVec to +maxVec.
    void DebugDrawBox(const Pose& pose, const core::Vector3& maxVec);
    // `upAxis` is 0 for x, 1 for y, 2 for z.
    void DebugDrawCapsule(const Pose& pose, float radius, float halfHeight, int upAxis);
    void DebugDrawCylinder(const Pose& pose, float radius, float halfHeight, int upAxis);
    void DebugDrawCone(const Pose& pose, float radius, float height, int upAxis);
    /// Draws two crossing lines in the plane. The pose's scale is ignored.
    void DebugDrawPlane(const Pose& pose, const core::Vector3& planeNormal, float planeConst);
    /// `minAngle` and `maxAngle` are in radians. If `drawSect` is set, also draws lines from the centre to both ends.
    void DebugDrawArc(const core::Vector3& center, const core::Vector3& normal, const core::Vector3& axis,
                      float radiusA, float radiusB, float minAngle, float maxAngle, bool drawSect,
                      float stepDegrees = 10);

    /// Returns two vectors that span the plane with this normal.
    static void GetPlaneSpaceVector(const core::Vector3& planeNormal, core::Vector3& vec1, core::Vector3& vec2);

private:
    void DrawCircle(const Pose& pose, int upAxis, float height, float radius);

    platform::DebugLines& _lines;
    platform::Color _color;
};

} // namespace physics
