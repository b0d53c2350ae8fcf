#pragma once

#include "core/math/Geometry.h"

// Spaces that are seen or aimed at. Angles are in degrees, from side to side unless said otherwise.

namespace weapons {

/// A line in the horizontal plane, with a left and a right side.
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

/// A wedge of any height and length; from 180 degrees on everything is in it.
class HorizontalVisionCone {
public:
    /// The apex lies `offset` behind the origin of the aim.
    HorizontalVisionCone(float visionAngle, const core::Ray& aim, float offset = 0);

    bool IsInCone(const core::Vector3& point) const;

private:
    float _visionAngle;
    VisionLine _leftSide;
    VisionLine _rightSide;
};

/// A wedge as wide as the world: what one sees without looking up or down.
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

/// A pyramid that opens along the aim, as a camera sees.
class VisionCone {
public:
    /// `fov` is the vertical angle, `aspect` how much wider than high it is. The apex lies `aimOffset` behind the
    /// origin of the aim, the distance counts from that origin.
    VisionCone(const core::Ray& aim, float fov, float distance, float aspect = 1, float aimOffset = 0);

    bool IsInCone(const core::Vector3& point) const;

private:
    core::Vector3 _origin;
    core::Vector3 _apex;
    core::Quaternion _toCone;
    float _sqrDistance;
    float _width; // to either side, one metre from the apex
    float _height;
};

/// Round cones without an end. Their angle is that from the axis to the side.
namespace ConeChecker {

bool IsPointInsideCone(const core::Ray& coneRay, float coneAngle, const core::Vector3& point);
/// The nearest point of the ray's whole line.
core::Vector3 ProjectPointOnRay(const core::Ray& ray, const core::Vector3& point);
bool IsSphereIntersectCone(const core::Ray& coneRay, float coneAngle, const core::Vector3& spherePosition,
                           float sphereRadius);

} // namespace ConeChecker
} // namespace weapons
