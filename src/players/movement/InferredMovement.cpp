#include "players/movement/InferredMovement.h"

#include "inventory/ItemsConst.h"
#include "physics/PhysRigidbodyObject.h"
#include "players/movement/GroundTester.h"

#include <cmath>

namespace players {

using enum ECharacterState;
using inventory::ItemsConst::JetpackAbility;
using inventory::ItemsConst::SprintAbility;

// Changes of speed are measured over this many seconds. Replicated values arrive too irregularly to measure them from
// frame to frame.
static constexpr float Interval = 0.1f;

void InferredMovement::JetpackDetector::Update(float speed, bool isGrounded, float gravity, float deltaTime) {
    // Players count as using a jetpack if their upward speed drops by less than this fraction of what gravity alone
    // would take away. The margin tolerates replicated values that arrive early or late.
    constexpr float FallFraction = 0.5f;
    if (isGrounded) {
        *this = {.Speed = speed};
        return;
    }
    Seconds += deltaTime;
    if (IsFirst) { // the take-off speed may be received later than the take-off itself
        Speed = std::max(Speed, speed);
    }
    if (Seconds >= Interval) {
        const bool isPushed = speed - Speed > -gravity * Seconds * FallFraction;
        *this = {.Speed = speed, .IsFirst = false, .Pushes = isPushed ? Pushes + 1 : 0};
    }
}

void InferredMovement::SprintDetector::Update(const core::Vector3& velocity, float walkSpeed, float friction,
                                              float deltaTime) {
    constexpr float SprintFactor = 1.06f; // multiple of the walking speed that only sprinting players exceed
    constexpr float Lag = 0.05f;          // seconds until a new walking speed takes effect
    const auto isFast = [&](const core::Vector3& motion) {
        return std::hypot(motion.x(), motion.z()) > walkSpeed * SprintFactor;
    };
    Seconds = walkSpeed == WalkSpeed ? Seconds + deltaTime : -Lag;
    WalkSpeed = walkSpeed;
    if (Seconds <= 0) {
        Velocity = velocity;
    } else if (Seconds >= Interval) {
        const float left = std::pow(friction, Seconds); // fraction of the old velocity left after friction
        const bool isPushing = isFast((velocity - Velocity * left) / (1 - left));
        const bool isMoving = isFast(velocity);
        // Brief slowdowns at corners and steps don't end a sprint.
        IsSprinting = IsSprinting ? isPushing || isMoving : isPushing && isMoving;
        Seconds = 0;
        Velocity = velocity;
    }
}

void InferredMovement::Update(float deltaTime) {
    for (auto&& [id, context] : _contexts.All()) {
        if (!context.IsActive() || context.CurrentState == None || _network.IsSimulationEnabled(id)) {
            continue;
        }
        JetpackDetector& jetpack = _jetpacks.GetOrAdd(id);
        const PlayerRigidbody& body = *context.PlayerRigidbody;
        jetpack.Update(body.Velocity.y(), body.IsGrounded, _settings.Gravity, deltaTime);
        const ECharacterState now = context.CurrentState;
        SprintDetector& sprint = _sprints.GetOrAdd(id);
        if (!body.IsGrounded) {
            sprint = {};
        }
        sprint.Update(body.Velocity, WalkSpeed(context), _settings.GroundFriction, deltaTime);
        // A single interval could also be a jump whose speed arrives late.
        const bool isPushed = jetpack.Pushes > (now == JetpackFlying ? 0 : 1);
        const ECharacterState inferred = InferState(context, isPushed, sprint.IsSprinting);
        if (inferred == now) {
            continue;
        }
        _fsm.Switch(context, inferred);
        if (inferred == JetpackFlying || now == JetpackFlying) {
            // Selects the jetpack ability while a player is flying, so that it uses up their stamina.
            _abilities.SelectAbility(id, inferred == JetpackFlying ? JetpackAbility : SprintAbility);
        }
    }
}

ECharacterState InferredMovement::InferState(const CharacterContext& context, bool isPushed, bool isSprinting) const {
    constexpr float JumpFraction = 0.7f; // fraction of a jump's initial speed; on ramps, players rise more slowly
    constexpr float MinHeight = 0.5f;    // metres; on stairs, players also leave the ground briefly
    constexpr float TakeOffSpeed = 3;    // metres per second; players who slide along an edge rise more slowly
    const PlayerRigidbody& body = *context.PlayerRigidbody;
    const ECharacterState now = context.CurrentState;
    const bool isFlying = isPushed && body.GroundTester->Clearance(body.GroundDistance) > MinHeight &&
                          (now == JetpackFlying || body.Velocity.y() > TakeOffSpeed);
    if (isFlying || now == JetpackFlying) {
        return isFlying ? JetpackFlying : Falling;
    }
    if (now != OnGround && now != Sprint) {
        return now; // unchanged until the player has landed
    }
    const float jump = context.Character->CurrentModel.JumpForce / body.RigidBody->Mass();
    return body.Velocity.y() > jump * JumpFraction ? Jumping : isSprinting ? Sprint : OnGround;
}

float InferredMovement::WalkSpeed(const CharacterContext& context) const {
    return context.Character->CurrentModel.MovementSpeed * _settings.ImpulseMultiplier /
           (context.PlayerRigidbody->RigidBody->Mass() * -std::log(_settings.GroundFriction));
}

} // namespace players
