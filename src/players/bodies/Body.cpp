#include "players/bodies/Body.h"

#include "core/math/QuaternionUtility.h"

namespace players {

core::Vector3 GetLookRotationEuler(const Body& body) {
    return {-body.Look.y, body.Look.x, 0};
}

core::Quaternion GetLookRotation(const Body& body) {
    return core::QuaternionUtility::RotationYawPitchRollDeg(GetLookRotationEuler(body));
}

core::Vector3 GetLookDirection(const Body& body) {
    return core::QuaternionUtility::Rotate(GetLookRotation(body), {0, 0, 1});
}

core::Ray GetMeleeAim(const Body& body) {
    return body.ViewOffset == core::Vector2()
               ? body.Aim
               : core::Ray{body.MuzzlePosition, (body.LookAt - body.MuzzlePosition).normalized()};
}

} // namespace players
