#include "players/bodies/Body.h"

#include "core/math/QuaternionUtility.h"

#include <algorithm>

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

core::Ray GetThrowAim(const Body& body) {
    constexpr float Reach = 12; // metres along the ground, about as far as grenades fly
    const core::Ray& view = body.Aim;
    if (body.ViewOffset == core::Vector2()) {
        return view;
    }
    const float level = core::Vector2{view.Direction.x(), view.Direction.z()}.Length();
    const float distance = std::min(view.Origin.distance(body.LookAt), Reach / level);
    return {body.MuzzlePosition, (view.GetPoint(distance) - body.MuzzlePosition).normalized()};
}

} // namespace players
