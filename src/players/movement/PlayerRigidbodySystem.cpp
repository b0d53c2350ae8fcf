#include "players/movement/PlayerRigidbodySystem.h"

#include "core/math/FloatExtension.h"
#include "core/math/VectorUtility.h"
#include "physics/PhysRigidbodyObject.h"
#include "physics/PhysTransform.h"
#include "players/movement/GroundTester.h"

#include <algorithm>

namespace players {

namespace {

constexpr float NoGround = 1000;
const core::Vector3 Up(0, 1, 0);

bool IsUnderDistance(const PlayerRigidbody& body, float distance) {
    return body.GroundTester->Clearance(body.GroundDistance) < distance;
}

bool HasHorizontalMoveImpulse(const PlayerRigidbody& body) {
    return core::FloatExtension::NotZero(body.MoveImpulse.x()) || core::FloatExtension::NotZero(body.MoveImpulse.z());
}

bool HasVerticalImpulse(const PlayerRigidbody& body) {
    return !core::FloatExtension::IsZero(body.VerticalImpulse);
}

} // namespace

void PlayerRigidbodySystem::Update(float) {
    if (!_network.IsSimulationEnabled()) {
        return;
    }
    for (auto [id, body] : _entities.All<PlayerRigidbody>()) {
        physics::RaycastHitResult hit;
        const bool isFound =
            body.GroundTester->Test(_physics, _entities.Get<physics::PhysTransform>(id)->Position(), hit);
        body.GroundDistance = isFound ? hit.distance : NoGround;
        body.GroundNormal = isFound ? hit.normal : Up;
    }
}

void PlayerRigidbodySystem::FixedUpdate(float deltaTime) {
    if (!_network.IsSimulationEnabled()) {
        return;
    }
    for (PlayerRigidbody& body : _entities.Values<PlayerRigidbody>()) {
        if (body.RigidBody->Enabled()) {
            Step(body, deltaTime);
        }
    }
}

void PlayerRigidbodySystem::Step(PlayerRigidbody& body, float deltaTime) const {
    CheckGroundStatus(body);
    const bool isMoving = HasHorizontalMoveImpulse(body);
    if (isMoving) {
        Push(body, deltaTime);
    }
    if (HasVerticalImpulse(body)) {
        Lift(body, deltaTime);
    }
    if (body.IsGrounded) {
        OnGround(body, isMoving);
    } else {
        InAir(body);
    }
    body.RigidBody->SetLinearVelocity(body.RigidBody->LinearVelocity() * std::pow(body.Friction, deltaTime));
    LimitVelocity(body);
    body.Jump = false;
    body.Velocity = body.RigidBody->LinearVelocity();
}

void PlayerRigidbodySystem::CheckGroundStatus(PlayerRigidbody& body) const {
    body.PreviouslyGrounded = body.IsGrounded;
    body.IsGrounded = IsUnderDistance(body, _settings.GroundCheckDistance);
    if (!body.PreviouslyGrounded && body.IsGrounded && body.IsJumping) {
        body.IsJumping = HasVerticalImpulse(body); // a landing ends a jump, but not a flight
    }
}

void PlayerRigidbodySystem::Push(PlayerRigidbody& body, float deltaTime) const {
    const float grip = body.IsGrounded ? _controller.GetSlopeMultiplier(body) : _settings.AirControl;
    const core::Vector3 impulse = core::Vector3Utility::ProjectOnPlane(body.MoveImpulse, body.GroundNormal) *
                                  (grip * _settings.ImpulseMultiplier);
    body.RigidBody->ApplyCentralImpulse(core::Vector3Utility::ClampMagnitude(impulse, _settings.GroundImpulseLimit) *
                                        deltaTime);
}

void PlayerRigidbodySystem::Lift(PlayerRigidbody& body, float deltaTime) const {
    const float power = (_settings.JetpackPower + body.VerticalImpulse) * _settings.ImpulseMultiplier;
    body.RigidBody->ApplyCentralImpulse(Up * (power * deltaTime));
    core::Vector3 velocity = body.RigidBody->LinearVelocity();
    velocity.setY(std::min(velocity.y(), _settings.JetpackVerticalVelocityLimit));
    body.RigidBody->SetLinearVelocity(velocity);
}

void PlayerRigidbodySystem::OnGround(PlayerRigidbody& body, bool isMoving) const {
    body.Friction = _settings.GroundFriction;
    core::Vector3 velocity = body.RigidBody->LinearVelocity();
    if (body.Jump) {
        body.Friction = 1;
        velocity.setY(0);
        body.RigidBody->SetLinearVelocity(velocity);
        body.RigidBody->ApplyCentralImpulse(Up * body.JumpImpulse);
        body.IsJumping = true;
    }
    if (!body.IsJumping && !isMoving && velocity.length2() < _settings.SlidingStopSpeed) {
        body.RigidBody->SetLinearVelocity({});
    }
}

void PlayerRigidbodySystem::InAir(PlayerRigidbody& body) const {
    body.Friction = 1;
    physics::PhysRigidbodyObject& rigidbody = *body.RigidBody;
    if (body.PreviouslyGrounded && !body.IsJumping && IsUnderDistance(body, _settings.StickToGroundDistance)) {
        rigidbody.SetLinearVelocity(
            core::Vector3Utility::ProjectOnPlane(rigidbody.LinearVelocity(), body.GroundNormal));
    }
    rigidbody.ApplyCentralForce(Up * (-2 * _settings.Gravity * rigidbody.Mass()));
}

void PlayerRigidbodySystem::LimitVelocity(PlayerRigidbody& body) const {
    core::Vector3 velocity = body.RigidBody->LinearVelocity();
    const core::Vector3 plane =
        core::Vector3Utility::ClampMagnitude({velocity.x(), 0, velocity.z()}, _settings.MaxPlaneSpeed);
    const float vertical = std::clamp(velocity.y(), -_settings.MaxVerticalSpeed, _settings.MaxVerticalSpeed);
    body.RigidBody->SetLinearVelocity({plane.x(), vertical, plane.z()});
}

} // namespace players
