#pragma once

#include "core/math/Geometry.h"
#include "core/math/Vectors.h"
#include "physics/BodyLimb.h"

#include <boost/describe.hpp>

#include <memory>
#include <vector>

class btCollisionObject;

namespace physics {
class PhysTransform;
}

namespace players {

using physics::EBodyLimb;

/// Component: a player's aim and view direction, and the parts of the body that can be hit.
struct Body {
    core::Vector3 MuzzlePosition; // where shots start
    core::Ray Aim{{}, {0, 0, 1}};
    core::Vector3 LookAt;     // a point on the line of sight, usually the one aimed at
    core::Vector2 Gliding;    // tilt, from -1 to 1 on each axis
    core::Vector2 Look;       // degrees: x yaw, y pitch (positive up)
    core::Vector2 ViewOffset; // of the third-person view from the eyes, to the right and up, in metres
    std::shared_ptr<physics::PhysTransform> HeadHitCollider;
    std::shared_ptr<physics::PhysTransform> BodyHitCollider;
    std::vector<btCollisionObject*> HitColliders; // all hit boxes, to exclude them from the player's own shots
};

/// Returns pitch, yaw and roll in degrees. The pitch is negative when the player looks up.
core::Vector3 GetLookRotationEuler(const Body& body);
core::Quaternion GetLookRotation(const Body& body);
core::Vector3 GetLookDirection(const Body& body);
/// Returns the value of Look for which a point is in the middle of a view. `toPoint` is the vector from the eyes to the
/// point. `viewOffset` is how far the view is to the right of the eyes and above them, in metres.
core::Vector2 GetLookAt(const core::Vector3& toPoint, core::Vector2 viewOffset);

/// Returns the ray along which melee attacks strike. They start at the body, even in third person.
core::Ray GetMeleeAim(const Body& body);
/// Returns the ray along which the player throws. In third person, it starts at the body and meets the line of sight.
core::Ray GetThrowAim(const Body& body);

/// Body dimensions in metres. A player's position is the point between the feet.
namespace BodyConst {
inline constexpr float PlayerRadius = 0.5f;
inline constexpr float PlayerHeight = 2.0f;
inline constexpr float PlayerHeadHeight = 1.6f;
inline const core::Vector3 CenterOffset(0, 1, 0);
inline const core::Vector3 HeadOffset(0, PlayerHeadHeight, 0);
} // namespace BodyConst

struct BodySettings {
    static constexpr std::string_view Unused[] = {"CharacterHeadHeight"};

    float CharacterAimHeight = 1;
    core::Vector3 AimingMuzzlePosition{0.2f, 1.3f, 0.5f};
    core::Vector3 PlayerMuzzlePosition{0.1f, 1.5f, 0.3f};
    core::Vector3 CameraOffset{0, 1.45f, 0.25f};
};
BOOST_DESCRIBE_STRUCT(BodySettings, (), (CharacterAimHeight, AimingMuzzlePosition, PlayerMuzzlePosition, CameraOffset))

} // namespace players
