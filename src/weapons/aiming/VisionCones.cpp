#include "weapons/aiming/VisionCones.h"

#include "core/math/Angles.h"
#include "core/math/QuaternionUtility.h"
#include "core/math/VectorUtility.h"

namespace weapons {

using namespace core::QuaternionUtility;

static core::Vector3 RotateHorizontally(const core::Vector3& direction, float degrees) {
    return Rotate(RotationAxisDeg({0, 1, 0}, degrees), direction);
}

HorizontalVisionCone::HorizontalVisionCone(float visionAngle, const core::Ray& aim, float offset)
    : _visionAngle(visionAngle),
      _leftSide(aim.GetPoint(-offset), RotateHorizontally(aim.Direction, -visionAngle / 2)),
      _rightSide(aim.GetPoint(-offset), RotateHorizontally(aim.Direction, visionAngle / 2)) {}

bool HorizontalVisionCone::IsInCone(const core::Vector3& point) const {
    return _visionAngle >= 180 || (_leftSide.IsRight(point) && _rightSide.IsLeft(point));
}

VerticalVisionCone::VerticalVisionCone(float distance, float visionAngle, const core::Ray& aim)
    : _origin(aim.Origin),
      _toCone(LookRotation(aim.Direction).inverse()),
      _halfAngle(visionAngle / 2),
      _sqrDistance(distance * distance) {}

bool VerticalVisionCone::IsInCone(const core::Vector3& point) const {
    const core::Vector3 seen = Rotate(_toCone, point - _origin);
    return seen.length2() < _sqrDistance &&
           core::trig::Atan2(std::abs(seen.y()), seen.z()) * core::DegreesPerRadian < _halfAngle;
}

VisionCone::VisionCone(const core::Ray& aim, float fov, float distance, float aspect, float aimOffset)
    : _origin(aim.Origin),
      _apex(aim.GetPoint(-aimOffset)),
      _toCone(LookRotation(aim.Direction).inverse()),
      _sqrDistance(distance * distance) {
    const float half = fov / 2 * core::RadiansPerDegree;
    _height = core::trig::Sin(half) / core::trig::Cos(half);
    _width = _height * aspect;
}

bool VisionCone::IsInCone(const core::Vector3& point) const {
    if (_origin.distance2(point) > _sqrDistance) {
        return false;
    }
    const core::Vector3 seen = Rotate(_toCone, point - _apex);
    return std::abs(seen.x()) <= seen.z() * _width && std::abs(seen.y()) <= seen.z() * _height;
}

namespace ConeChecker {

bool IsPointInsideCone(const core::Ray& coneRay, float coneAngle, const core::Vector3& point) {
    return core::Vector3Utility::Angle(coneRay.Direction, point - coneRay.Origin) < coneAngle;
}

core::Vector3 ProjectPointOnRay(const core::Ray& ray, const core::Vector3& point) {
    const core::Vector3 direction = ray.Direction.normalized();
    return ray.Origin + direction * direction.dot(point - ray.Origin);
}

bool IsSphereIntersectCone(const core::Ray& coneRay, float coneAngle, const core::Vector3& spherePosition,
                           float sphereRadius) {
    const core::Vector3 toAxis = ProjectPointOnRay(coneRay, spherePosition) - spherePosition;
    return IsPointInsideCone(coneRay, coneAngle,
                             spherePosition +
                                 core::Vector3Utility::ClampMagnitude(toAxis, std::max(sphereRadius, 0.0f)));
}

} // namespace ConeChecker
} // namespace weapons
