#pragma once

#include "core/math/Geometry.h"

// Shapes for testing what is seen or aimed at. Angles are in degrees and cover the full width, unless noted otherwise.

namespace weapons {

/// A line in the horizontal plane with a left and a right side.
class VisionLine {
public:
    VisionLine(const core::Vector3& point, const core::Vector3& direction) : _point(point), _direction(direction) {}

    bool IsLeft(const core::Vector3& point) const { return Side(point) > 0; }
    bool IsRight(const core::Vector3& point) const { return Side(point) < 0; }

private:
    float Side(const core::Vector3& point) const {
        return _direction.x() * (point.z() - _point.z()) - _direction.z() * (point.x() - _point.x());
    }

    core::Vector3 _point;
    core::Vector3 _direction;
};

/// A vertical wedge of unlimited height and length. From 180 degrees on, it contains every point.
class HorizontalVisionCone {
public:
    /// The apex is `offset` behind the origin of the aim.
    HorizontalVisionCone(float visionAngle, const core::Ray& aim, float offset = 0);

    bool IsInCone(const core::Vector3& point) const;

private:
    float _visionAngle;
    VisionLine _leftSide;
    VisionLine _rightSide;
};

/// A horizontal wedge. It limits a point's distance and how far up or down it can be, but not how far to the side.
class VerticalVisionCone {
public:
    VerticalVisionCone(float distance, float visionAngle, const core::Ray& aim);

    bool IsInCone(const core::Vector3& point) const;

private:
    core::Vector3 _origin;
    core::Quaternion _toCone;
    float _halfAngle;
    float _sqrDistance;
};

/// A pyramid that opens along the aim, like the view frustum of a camera.
class VisionCone {
public:
    /// `fov` is the vertical angle, and `aspect` the ratio of width to height. The apex is `aimOffset` behind the
    /// origin of the aim, but the distance is measured from the origin.
    VisionCone(const core::Ray& aim, float fov, float distance, float aspect = 1, float aimOffset = 0);

    bool IsInCone(const core::Vector3& point) const;

private:
    core::Vector3 _origin;
    core::Vector3 _apex;
    core::Quaternion _toCone;
    float _sqrDistance;
    float _width; // half the width at one metre from the apex
    float _height;
};

/// Infinite round cones. Their angle is measured from the axis to the side.
namespace ConeChecker {

bool IsPointInsideCone(const core::Ray& coneRay, float coneAngle, const core::Vector3& point);
/// Returns the nearest point on the ray's line, which can be behind the ray's origin.
core::Vector3 ProjectPointOnRay(const core::Ray& ray, const core::Vector3& point);
bool IsSphereIntersectCone(const core::Ray& coneRay, float coneAngle, const core::Vector3& spherePosition,
                           float sphereRadius);

} // namespace ConeChecker
} // namespace weapons
