/*
 * Breaks each shape down into straight line segments and hands them to the debug lines; nothing is
 * kept between calls. Most shapes build their points around their own origin and let the pose
 * carry them into the world. Round parts go through DrawCircle, which applies the pose itself,
 * because DebugDrawArc and DrawLine expect world coordinates.
 */
#include "physics/binding/BUtility.h"

#include <algorithm>
#include <cmath>

namespace physics {

namespace {

constexpr float CircleStepDegrees = 10;

// Wraps the index, so callers can pass `upAxis + 1` and `upAxis + 2` for the two other axes. With
// z up (2), these are 3 and 4, which become x and y.
btVector3 Axis(int axis, float length = 1) {
    btVector3 vector(0, 0, 0);
    vector[axis % 3] = length;
    return vector;
}

} // namespace

void BUtility::DebugDrawRope(const Pose& pose, const core::Vector3& begin, const core::Vector3& end, int res) {
    const platform::Color white;
    const core::Vector3 strokes[] = {{0.05f, 0.05f, 0}, {0, 0.05f, 0.05f}};
    // With `res` = 3 there are five nodes, at 0, 0.25, 0.5, 0.75 and 1 of the way. The lower limit
    // of 1 prevents a division by zero when `res` is -1, which leaves a single cross at the
    // beginning.
    const auto at = [&](int node) { return begin.lerp(end, static_cast<float>(node) / std::max(1.0f, res + 1.0f)); };
    for (int i = 0; i < res + 2; ++i) {
        const btVector3 node = at(i);
        if (i > 0) {
            DrawLine(pose * at(i - 1), pose * node);
        }
        // The strokes are added before the pose is applied, so the crosses turn and scale with the
        // rope. They don't use the pen's colour.
        for (const core::Vector3& stroke : strokes) {
            _lines.AddLine(pose * (node - stroke), pose * (node + stroke), white);
        }
    }
}

// One circle around each axis. An uneven scale turns them into ellipses.
void BUtility::DebugDrawSphere(const Pose& pose, float radius) {
    for (int axis = 0; axis < 3; ++axis) {
        DrawCircle(pose, axis, 0, radius);
    }
}

void BUtility::DebugDrawPatch(const Pose& pose, const core::Vector3& c00, const core::Vector3& c01,
                              const core::Vector3& c10, const core::Vector3& c11, int resX, int resY) {
    // One point in a direction has no spacing: the divisions by `resX - 1` and `resY - 1` below
    // would be by zero.
    if (resX < 2 || resY < 2) {
        return;
    }
    // Blends along the edges c00-c01 and c10-c11 by y, then between these two points by x. In a
    // grid of 3 by 3, (1, 2) is the midpoint of c01 and c11.
    const auto at = [&](int x, int y) {
        const float across = static_cast<float>(x) / static_cast<float>(resX - 1);
        const float along = static_cast<float>(y) / static_cast<float>(resY - 1);
        return pose * c00.lerp(c01, along).lerp(c10.lerp(c11, along), across);
    };
    for (int x = 0; x < resX; ++x) {
        for (int y = 0; y < resY; ++y) {
            if (x + 1 < resX) {
                DrawLine(at(x, y), at(x + 1, y));
            }
            if (y + 1 < resY) {
                DrawLine(at(x, y), at(x, y + 1));
            }
            // The diagonal splits a cell into two triangles. The last column and row have no cell
            // after them, so a grid of 2 by 2 gives four edges and one diagonal.
            if (x + 1 < resX && y + 1 < resY) {
                DrawLine(at(x, y), at(x + 1, y + 1));
            }
        }
    }
}

void BUtility::DebugDrawBox(const Pose& pose, const core::Vector3& maxVec) {
    for (int axis = 0; axis < 3; ++axis) {
        for (const float u : {-1.0f, 1.0f}) {
            for (const float v : {-1.0f, 1.0f}) {
                // The signs u and v select one of the four edges parallel to this axis, in a cube
                // from -1 to 1 that `maxVec` then stretches. For axis 0, u = -1 and v = 1, the
                // edge runs from (-1, -1, 1) to (1, -1, 1).
                const btVector3 side = Axis(axis + 1, u) + Axis(axis + 2, v);
                DrawLine(pose * ((side - Axis(axis)) * maxVec), pose * ((side + Axis(axis)) * maxVec));
            }
        }
    }
}

// `halfHeight` reaches to the centres of the end spheres, so the whole capsule is 2 * (halfHeight
// + radius) long.
void BUtility::DebugDrawCapsule(const Pose& pose, float radius, float halfHeight, int upAxis) {
    for (const float end : {-halfHeight, halfHeight}) {
        DebugDrawSphere({pose * Axis(upAxis, end), pose.rotation, pose.scale}, radius);
    }
    for (const float side : {-radius, radius}) {
        for (const int axis : {upAxis + 1, upAxis + 2}) {
            DrawLine(pose * (Axis(axis, side) + Axis(upAxis, -halfHeight)),
                     pose * (Axis(axis, side) + Axis(upAxis, halfHeight)));
        }
    }
}

void BUtility::DebugDrawCylinder(const Pose& pose, float radius, float halfHeight, int upAxis) {
    DrawCircle(pose, upAxis, -halfHeight, radius);
    DrawCircle(pose, upAxis, halfHeight, radius);
    for (const float side : {-radius, radius}) {
        DrawLine(pose * (Axis(upAxis + 1, side) + Axis(upAxis, -halfHeight)),
                 pose * (Axis(upAxis + 1, side) + Axis(upAxis, halfHeight)));
    }
}

// The pose's position is halfway up the cone: the tip is at +height / 2 and the base at -height /
// 2.
void BUtility::DebugDrawCone(const Pose& pose, float radius, float height, int upAxis) {
    for (const float side : {-radius, radius}) {
        for (const int axis : {upAxis + 1, upAxis + 2}) {
            DrawLine(pose * Axis(upAxis, height / 2), pose * (Axis(axis, side) + Axis(upAxis, -height / 2)));
        }
    }
    DrawCircle(pose, upAxis, -height / 2, radius);
}

void BUtility::DebugDrawPlane(const Pose& pose, const core::Vector3& planeNormal, float planeConst) {
    constexpr float Reach = 100;
    const Pose unscaled{pose.position, pose.rotation};
    core::Vector3 across;
    core::Vector3 along;
    GetPlaneSpaceVector(planeNormal, across, along);
    // With a normal of length 1, `planeConst` is the plane's distance from the pose's position
    // along the normal.
    const btVector3 center = planeNormal * planeConst;
    for (const core::Vector3& way : {across, along}) {
        DrawLine(unscaled * (center + way * Reach), unscaled * (center - way * Reach));
    }
}

void BUtility::DebugDrawArc(const core::Vector3& center, const core::Vector3& normal, const core::Vector3& axis,
                            float radiusA, float radiusB, float minAngle, float maxAngle, bool drawSect,
                            float stepDegrees) {
    // Angle 0 lies along `axis` and a quarter turn along this vector. `normal` and `axis` must be
    // perpendicular and of length 1 for the radii to be true.
    const btVector3 other = normal.cross(axis);
    // Rounds down and then spreads the pieces evenly, so the arc ends exactly at `maxAngle`: 90
    // degrees in steps of 20 become 4 pieces of 22.5. An arc shorter than one step is still one
    // line.
    const int pieces = std::max(1, static_cast<int>((maxAngle - minAngle) / (stepDegrees * RADS_PER_DEG)));
    const auto at = [&](int piece) {
        const float angle = minAngle + (maxAngle - minAngle) * static_cast<float>(piece) / static_cast<float>(pieces);
        return center + axis * (radiusA * std::cos(angle)) + other * (radiusB * std::sin(angle));
    };
    for (int i = 0; i < pieces; ++i) {
        DrawLine(at(i), at(i + 1));
    }
    if (drawSect) {
        DrawLine(center, at(0));
        DrawLine(center, at(pieces));
    }
}

void BUtility::GetPlaneSpaceVector(const core::Vector3& planeNormal, core::Vector3& vec1, core::Vector3& vec2) {
    btPlaneSpace1(planeNormal, vec1, vec2);
}

void BUtility::DrawCircle(const Pose& pose, int upAxis, float height, float radius) {
    // This cyclic order makes the cross product of the up axis and `first` equal `second`, so each
    // radius gets the scale of its own axis. For y up, they are z and x.
    const int first = (upAxis + 1) % 3;
    const int second = (upAxis + 2) % 3;
    DebugDrawArc(pose * Axis(upAxis, height), quatRotate(pose.rotation, Axis(upAxis)),
                 quatRotate(pose.rotation, Axis(first)), radius * pose.scale[first], radius * pose.scale[second], 0,
                 Two_PI, false, CircleStepDegrees);
}

} // namespace physics
