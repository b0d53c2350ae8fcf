#include "players/bodies/Body.h"

#include "core/math/Angles.h"
#include "core/math/QuaternionUtility.h"

#include <algorithm>
#include <cmath>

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

core::Vector2 GetLookAt(const core::Vector3& toPoint, core::Vector2 viewOffset) {
    using namespace core::trig;
    // In view space, the point's coordinates are the offset and this depth.
    const float depth = std::sqrt(std::max(toPoint.length2() - viewOffset.Dot(viewOffset), 0.0f));
    const float sine = toPoint.y() / core::Vector2{viewOffset.y, depth}.Length();
    const float pitch = Asin(std::clamp(sine, -1.0f, 1.0f)) - Atan2(viewOffset.y, depth);
    const float ahead = depth * Cos(pitch) - viewOffset.y * Sin(pitch);
    const float yaw = Atan2(toPoint.x(), toPoint.z()) - Atan2(viewOffset.x, ahead);
    return core::Vector2{yaw, pitch} * core::DegreesPerRadian;
}

core::Ray GetMeleeAim(const Body& body) {
    // The third-person camera is to the right of the player. An enemy who touches the player can be in the middle of
    // the picture, but far to the right of the muzzle. So the attack starts closer to the body, and crosses the view.
    constexpr float BehindMuzzle = 0.2f; // metres
    constexpr float AlongView = 1.75f;   // metres
    if (body.ViewOffset == core::Vector2()) {
        return body.Aim;
    }
    const core::Quaternion facing = core::QuaternionUtility::RotationAxisDeg({0, 1, 0}, body.Look.x);
    const core::Vector3 start =
        body.MuzzlePosition - core::QuaternionUtility::Rotate(facing, core::Vector3(0, 0, BehindMuzzle));
    return {start, (body.Aim.GetPoint(AlongView) - start).normalized()};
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
