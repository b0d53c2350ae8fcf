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

bool IsUnderDistance(const PlayerRigidbody& body, float distance) {
    return body.GroundTester->Clearance(body.GroundDistance) < distance;
}

bool HasHorizontalMoveImpulse(const PlayerRigidbody& body) {
    return core::FloatExtension::NotZero(body.MoveImpulse.x()) || core::FloatExtension::NotZero(body.MoveImpulse.z());
}

bool HasVerticalImpulse(const PlayerRigidbody& body) {
    return !core::FloatExtension::IsZero(body.VerticalImpulse);
}

bool IsLeavingGround(const PlayerRigidbody& body, const core::Vector3& velocity) {
    constexpr float MinSpeed = 0.01f;
    return velocity.dot(body.GroundNormal) > MinSpeed;
}

/// Whether a player only touches the side of an edge and must fall. Without gravity, they would hang there. Players who
/// are still rising may get over the edge, unless they are about to stop.
bool IsSlipping(const PlayerRigidbody& body, bool isMoving, bool isStopping) {
    // Cosines of the steepest slopes on which players don't slip. Players at rest have more grip, otherwise some would
    // slip on one device but not on another, because positions are rounded online.
    constexpr float Steepest = 0.7f;
    constexpr float SteepestAtRest = 0.6f;
    constexpr float SlowestRise = 0.1f; // metres per second
    const core::Vector3 velocity = body.RigidBody->LinearVelocity();
    // Players at the top of a hop are also slow, but only for one step.
    const bool isResting = !isMoving && std::max(velocity.length(), body.Velocity.length()) < SlowestRise;
    return body.GroundNormal.y() < (isResting ? SteepestAtRest : Steepest) &&
           (isStopping || velocity.y() < SlowestRise);
}

} // namespace

void PlayerRigidbodySystem::Update(float) {
    for (auto [id, body] : _entities.All<PlayerRigidbody>()) {
        if (!_network.IsSimulationEnabled(id)) {
            body.IsJumping |= std::exchange(body.Jump, false);
            CheckGroundStatus(body, body.Velocity); // based on the replicated ground distance
            continue;
        }
        physics::RaycastHitResult hit;
        const core::Vector3& position = _entities.Get<physics::PhysTransform>(id)->Position();
        const bool isFound = body.GroundTester->Test(_physics, position, hit);
        body.GroundDistance = isFound ? hit.distance : NoGround;
        body.GroundNormal = isFound ? hit.normal : core::Vector3(0, 1, 0);
        if (isFound && body.GroundTester->IsTouching(body.GroundDistance)) {
            body.LastGroundedPosition = position;
        }
    }
}

void PlayerRigidbodySystem::FixedUpdate(float deltaTime) {
    for (auto [id, body] : _entities.All<PlayerRigidbody>()) {
        if (body.RigidBody->Enabled() && _network.IsSimulationEnabled(id)) {
            Step(body, deltaTime);
        }
    }
}

void PlayerRigidbodySystem::Step(PlayerRigidbody& body, float deltaTime) const {
    CheckGroundStatus(body, body.RigidBody->LinearVelocity());
    const bool isMoving = HasHorizontalMoveImpulse(body);
    if (isMoving) {
        Push(body, deltaTime);
    }
    if (HasVerticalImpulse(body)) {
        Lift(body, deltaTime);
    }
    // PreviouslyGrounded still allows a jump in the first step after the player has left the ground.
    const bool isJump = body.Jump && (body.IsGrounded || body.PreviouslyGrounded);
    if (isJump) {
        Jump(body);
    }
    body.Friction = body.IsGrounded && !isJump ? _settings.GroundFriction : 1;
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

void PlayerRigidbodySystem::CheckGroundStatus(PlayerRigidbody& body, const core::Vector3& velocity) const {
    body.PreviouslyGrounded = body.IsGrounded;
    body.IsGrounded = IsUnderDistance(body, _settings.GroundCheckDistance);
    if (body.IsGrounded && !IsLeavingGround(body, velocity)) {
        body.IsJumping = body.IsJumping && HasVerticalImpulse(body); // landing ends a jump, but not a jetpack flight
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

void PlayerRigidbodySystem::Jump(PlayerRigidbody& body) {
    core::Vector3 velocity = body.RigidBody->LinearVelocity();
    velocity.setY(0);
    body.RigidBody->SetLinearVelocity(velocity);
    body.RigidBody->ApplyCentralImpulse(Up * body.JumpImpulse);
    body.IsJumping = true;
}

void PlayerRigidbodySystem::OnGround(PlayerRigidbody& body, bool isMoving) const {
    if (body.IsJumping) {
        return;
    }
    const bool isStopping = !isMoving && body.RigidBody->LinearVelocity().length2() < _settings.SlidingStopSpeed;
    if (IsSlipping(body, isMoving, isStopping) || !body.GroundTester->IsTouching(body.GroundDistance)) {
        Fall(body); // IsGrounded is already true slightly above the ground, so the player may still have to fall
    } else if (isStopping) {
        body.RigidBody->SetLinearVelocity({});
    }
}

void PlayerRigidbodySystem::InAir(PlayerRigidbody& body) const {
    if (body.PreviouslyGrounded && !body.IsJumping && IsUnderDistance(body, _settings.StickToGroundDistance)) {
        body.RigidBody->SetLinearVelocity(
            core::Vector3Utility::ProjectOnPlane(body.RigidBody->LinearVelocity(), body.GroundNormal));
    }
    Fall(body);
}

void PlayerRigidbodySystem::Fall(PlayerRigidbody& body) const {
    body.RigidBody->ApplyCentralForce(Up * (-2 * _settings.Gravity * body.RigidBody->Mass()));
}

void PlayerRigidbodySystem::LimitVelocity(PlayerRigidbody& body) const {
    const auto level = [](const core::Vector3& vector) { return core::Vector3(vector.x(), 0, vector.z()); };
    const core::Vector3 velocity = body.RigidBody->LinearVelocity();
    float maxSpeed = _settings.MaxPlaneSpeed;
    if (body.Friction == 1) { // in the air and at each jump; otherwise, players would get faster and faster
        maxSpeed = std::min(maxSpeed, std::max(_settings.MaxAirSpeed, level(body.Velocity).length()));
    }
    const core::Vector3 plane = core::Vector3Utility::ClampMagnitude(level(velocity), maxSpeed);
    const float vertical = std::clamp(velocity.y(), -_settings.MaxVerticalSpeed, _settings.MaxVerticalSpeed);
    body.RigidBody->SetLinearVelocity({plane.x(), vertical, plane.z()});
}

} // namespace players
