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

/// Component: where a player looks and aims, and what can be hit of it.
struct Body {
    core::Vector3 MuzzlePosition; // where shots start
    core::Ray Aim{{}, {0, 0, 1}};
    core::Vector3 LookAt;  // the point aimed at
    core::Vector2 Gliding; // tilt, each in -1 to 1
    core::Vector2 Look;    // degrees: x yaw, y pitch (positive up)
    std::shared_ptr<physics::PhysTransform> HeadHitCollider;
    std::shared_ptr<physics::PhysTransform> BodyHitCollider;
    std::vector<btCollisionObject*> HitColliders; // of all hit boxes, for excluding them from shots
};

/// Pitch, yaw and roll in degrees. A body that looks up pitches below zero.
core::Vector3 GetLookRotationEuler(const Body& body);
core::Quaternion GetLookRotation(const Body& body);
core::Vector3 GetLookDirection(const Body& body);

/// Sizes of a body in metres. A player's position is between its feet.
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
