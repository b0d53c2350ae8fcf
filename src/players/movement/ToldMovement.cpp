#include "players/movement/ToldMovement.h"

#include "inventory/ItemsConst.h"
#include "physics/PhysRigidbodyObject.h"
#include "players/movement/GroundTester.h"

#include <cmath>

namespace players {

using enum ECharacterState;
using inventory::ItemsConst::JetpackAbility;
using inventory::ItemsConst::SprintAbility;

void ToldMovement::Rise::Look(float speed, bool isGrounded, float gravity, float deltaTime) {
    constexpr float Glance = 0.1f;      // seconds; what is told comes at moments of its own
    constexpr float ShareOfFall = 0.5f; // and so is some of it too early or too late
    if (isGrounded) {
        *this = {.Speed = speed};
        return;
    }
    Seconds += deltaTime;
    if (IsFirst) { // what lifts off may be told its speed only now
        Speed = std::max(Speed, speed);
    }
    if (Seconds >= Glance) {
        IsPushed = speed - Speed > -gravity * Seconds * ShareOfFall;
        *this = {.Speed = speed, .IsFirst = false, .IsPushed = IsPushed};
    }
}

void ToldMovement::Update(float deltaTime) {
    constexpr float Landing = 0.1f; // seconds for which one is as fast as in the air
    for (auto&& [id, context] : _contexts.All()) {
        if (!context.IsActive() || context.CurrentState == None || _network.IsSimulationEnabled(id)) {
            continue;
        }
        Rise& rise = _rises.GetOrAdd(id);
        const PlayerRigidbody& body = *context.PlayerRigidbody;
        rise.Look(body.Velocity.y(), body.IsGrounded, _settings.Gravity, deltaTime);
        const ECharacterState now = context.CurrentState;
        float& runSeconds = _runSeconds.GetOrAdd(id);
        runSeconds = body.IsGrounded && IsRunning(context) ? runSeconds + deltaTime : 0;
        const ECharacterState seen = See(context, rise.IsPushed, runSeconds > Landing);
        if (seen == now) {
            continue;
        }
        _fsm.Switch(context, seen);
        if (seen == JetpackFlying || now == JetpackFlying) { // the jetpack takes stamina
            _abilities.SelectAbility(id, seen == JetpackFlying ? JetpackAbility : SprintAbility);
        }
    }
}

ECharacterState ToldMovement::See(const CharacterContext& context, bool isPushed, bool isRunning) const {
    constexpr float ShareOfJump = 0.7f; // faster than anybody goes up a ramp
    constexpr float LeastHeight = 0.5f; // metres; on stairs, too, one is in the air for moments
    constexpr float TakeOffSpeed = 3;   // who slides along an edge is slower
    const PlayerRigidbody& body = *context.PlayerRigidbody;
    const ECharacterState now = context.CurrentState;
    const bool isFlying = isPushed && body.GroundTester->Clearance(body.GroundDistance) > LeastHeight &&
                          (now == JetpackFlying || body.Velocity.y() > TakeOffSpeed);
    if (isFlying || now == JetpackFlying) {
        return isFlying ? JetpackFlying : Falling;
    }
    if (now != OnGround && now != Sprint) {
        return now; // until it has landed
    }
    const float jump = context.Character->CurrentModel.JumpForce / body.RigidBody->Mass();
    return body.Velocity.y() > jump * ShareOfJump ? Jumping : isRunning ? Sprint : OnGround;
}

bool ToldMovement::IsRunning(const CharacterContext& context) const {
    constexpr float ShareOfSprint = 1.06f; // nobody walks that fast
    const PlayerRigidbody& body = *context.PlayerRigidbody;
    const core::Vector3 way(body.Velocity.x(), 0, body.Velocity.z());
    // The speed at which friction takes what the legs give.
    const float walk = context.Character->CurrentModel.MovementSpeed * _settings.ImpulseMultiplier /
                       (body.RigidBody->Mass() * -std::log(_settings.GroundFriction));
    return way.length() > walk * ShareOfSprint;
}

} // namespace players
