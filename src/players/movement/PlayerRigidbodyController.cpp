/*
 * Acts on a player's body by entity id. Teleport and the enabling calls change the rigid body at
 * once, while Jump and SetVerticalImpulse only leave a request in the component, which the next
 * movement step reads. The slope functions work on the ground normal and requested movement stored
 * there.
 */
#include "players/movement/PlayerRigidbodyController.h"

#include "core/math/Angles.h"
#include "core/math/VectorUtility.h"
#include "physics/PhysRigidbodyObject.h"
#include "physics/PhysTransform.h"

#include <algorithm>

namespace players {

float PlayerRigidbodyController::GetSlopeAngle(core::EntityId entityId) const {
    const auto body = _entities.Get<PlayerRigidbody>(entityId);
    return body ? GetSlopeAngle(*body) : 0;
}

// The slope along the direction of movement, not that of the ground itself. On a 30 degree ramp,
// the normal and a horizontal move are 120 degrees apart uphill and 60 downhill, which both give
// 30; straight across, they are 90 apart, which gives 0.
float PlayerRigidbodyController::GetSlopeAngle(const PlayerRigidbody& body) const {
    return std::abs(core::Vector3Utility::Angle(body.GroundNormal, body.MoveImpulse) - 90);
}

float PlayerRigidbodyController::GetSlopeMultiplier(core::EntityId entityId) const {
    const auto body = _entities.Get<PlayerRigidbody>(entityId);
    return body ? GetSlopeMultiplier(*body) : 0;
}

// Makes up for the length a horizontal impulse loses when it is projected onto the slope: 1 on
// flat ground, 2 at 60 degrees. Beyond that it is 0, so players can't push themselves up steeper
// ground.
float PlayerRigidbodyController::GetSlopeMultiplier(const PlayerRigidbody& body) const {
    constexpr float SteepestDegrees = 60;
    const float angle = GetSlopeAngle(body);
    return angle > SteepestDegrees ? 0 : 1 / core::trig::Cos(angle * core::RadiansPerDegree);
}

bool PlayerRigidbodyController::IsMoving(core::EntityId entityId) const {
    constexpr float MinSpeed = 0.01f;
    const auto body = _entities.Get<PlayerRigidbody>(entityId);
    // Uses the whole velocity, so falling counts as moving too.
    return body && body->Velocity.length() > MinSpeed;
}

void PlayerRigidbodyController::Jump(core::EntityId entityId, float impulse) {
    if (const auto body = _entities.Get<PlayerRigidbody>(entityId)) {
        body->JumpImpulse = impulse;
        body->Jump = true;
    }
}

void PlayerRigidbodyController::SetVerticalImpulse(core::EntityId entityId, float impulse) {
    if (const auto body = _entities.Get<PlayerRigidbody>(entityId)) {
        body->VerticalImpulse = impulse;
        // Set even for an impulse of 0. The flag stops the step from pulling the player back to
        // the ground, and is cleared on landing once the impulse is 0.
        body->IsJumping = true;
    }
}

void PlayerRigidbodyController::Teleport(core::EntityId entityId, const core::Vector3& position,
                                         const core::Quaternion& rotation) {
    const auto transform = _entities.Get<physics::PhysTransform>(entityId);
    const auto body = _entities.Get<PlayerRigidbody>(entityId);
    if (!transform || !body) {
        return;
    }
    transform->Teleport(position, rotation);
    body->RigidBody->SetLinearVelocity({});
}

void PlayerRigidbodyController::SetEnable(core::EntityId entityId, bool enable) {
    const auto body = _entities.Get<PlayerRigidbody>(entityId);
    if (!body) {
        return;
    }
    body->RigidBody->SetEnabled(enable);
    if (!enable) {
        body->RigidBody->SetLinearVelocity({});
    }
}

void PlayerRigidbodyController::SetKinematic(core::EntityId entityId, bool isKinematic) {
    const auto body = _entities.Get<PlayerRigidbody>(entityId);
    if (body && body->RigidBody->IsKinematic() != isKinematic) {
        body->RigidBody->SetKinematic(isKinematic);
    }
}

void PlayerRigidbodyController::ForceActivationState(core::EntityId entityId, bool active) {
    if (const auto body = _entities.Get<PlayerRigidbody>(entityId)) {
        body->RigidBody->ForceActivationState(active);
    }
}

} // namespace players
