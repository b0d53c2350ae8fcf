#pragma once

#include "core/config/JsonRange.h"
#include "core/ids/Ids.h"
#include "core/math/Vectors.h"

#include <boost/describe.hpp>

#include <memory>
#include <optional>

namespace physics {
class PhysRigidbodyObject;
}

namespace players {

class GroundTester;

inline const core::Vector3 Up(0, 1, 0);

/// Component: a player's physics body and the state of its movement.
struct PlayerRigidbody {
    std::shared_ptr<physics::PhysRigidbodyObject> RigidBody;
    core::Vector3 Velocity; // after the last movement step
    bool IsGrounded = false;
    bool IsJumping = false;
    float JumpImpulse = 0;
    float VerticalImpulse = 0; // from the jetpack; 0 while it is off
    bool Jump = false;         // whether to jump in the next step
    bool PreviouslyGrounded = false;
    core::Vector3 MoveImpulse; // the requested horizontal movement, in world space
    float Friction = 0;        // fraction of the velocity left after a second
    core::Vector3 GroundNormal{0, 1, 0};
    std::optional<core::Vector3> LastGroundedPosition; // the player's position when the feet last touched the ground
    float GroundDistance = 1000; // from the middle of the body to the ground; 1000 if none was found
    std::shared_ptr<players::GroundTester> GroundTester;
};

struct RigidbodyPlayerControllerSettings {
    static constexpr core::JsonRange Ranges[] = {
        {"GroundFriction", 1e-6, 0.99}, {"MaxPlaneSpeed", 0.1}, {"ImpulseMultiplier", 1}, {"GroundImpulseLimit", 1}};

    float JetpackPower = 22;
    float JetpackVerticalVelocityLimit = 6;
    float ShellOffset = 0; // fraction by which GroundTester's sphere is thinner than the body
    float GroundCheckDistance = 0.2f;
    float MaxGroundTestDistance = 100;
    float StickToGroundDistance = 0.5f;
    float AirControl = 0.1f;
    float Gravity = 9.8f;
    float GroundFriction = 0.0055f;
    float SlidingStopSpeed = 1; // squared speed below which players who don't want to move stop sliding
    float MaxPlaneSpeed = 10;
    float MaxAirSpeed = 10; // horizontal; players who were faster on the ground keep their speed
    float MaxVerticalSpeed = 19.6f;
    float ImpulseMultiplier = 49;
    float GroundImpulseLimit = 5000;
};
BOOST_DESCRIBE_STRUCT(RigidbodyPlayerControllerSettings, (),
                      (JetpackPower, JetpackVerticalVelocityLimit, ShellOffset, GroundCheckDistance,
                       MaxGroundTestDistance, StickToGroundDistance, AirControl, Gravity, GroundFriction,
                       SlidingStopSpeed, MaxPlaneSpeed, MaxAirSpeed, MaxVerticalSpeed, ImpulseMultiplier,
                       GroundImpulseLimit))

class IPlayerRigidbodyController {
public:
    virtual ~IPlayerRigidbodyController() = default;
    virtual float GetSlopeAngle(core::EntityId entityId) const = 0; // degrees
    virtual float GetSlopeAngle(const PlayerRigidbody& body) const = 0;
    virtual float GetSlopeMultiplier(core::EntityId entityId) const = 0;
    virtual float GetSlopeMultiplier(const PlayerRigidbody& body) const = 0;
    virtual bool IsMoving(core::EntityId entityId) const = 0;
    virtual void Jump(core::EntityId entityId, float impulse) = 0;
    virtual void SetVerticalImpulse(core::EntityId entityId, float impulse) = 0;
    virtual void Teleport(core::EntityId entityId, const core::Vector3& position, const core::Quaternion& rotation) = 0;
    virtual void SetEnable(core::EntityId entityId, bool enable) = 0;
    virtual void SetKinematic(core::EntityId entityId, bool isKinematic) = 0;
    virtual void ForceActivationState(core::EntityId entityId, bool active) = 0;
};

} // namespace players
