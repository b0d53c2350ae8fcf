#include "players/movement/CharacterStates.h"

#include "core/math/QuaternionUtility.h"
#include "physics/PhysRigidbodyObject.h"
#include "physics/PhysTransform.h"
#include "physics/queries/LayerMasks.h"

#include <algorithm>
#include <cmath>

namespace players {

namespace {

void Show(IAnimatorController* animator, const CharacterContext& context, EAnimationState state) {
    Animate(animator, context, &IAnimatorController::SetPlayerState, state);
}

// IsHigherThan and IsLowerThan both return false if the ground distance is 0, i.e. unknown.
bool IsHigherThan(const CharacterContext& context, float height) {
    const float distance = context.PlayerRigidbody->GroundDistance;
    return distance > 0 && distance > height;
}
bool IsLowerThan(const CharacterContext& context, float height) {
    const float distance = context.PlayerRigidbody->GroundDistance;
    return distance > 0 && distance < height;
}

/// Moves a player on foot and returns the next state, e.g. Falling where the ground ends. Whether the player is on the
/// ground, and can jump, doesn't depend on the state, because the ground states begin shortly before a player lands.
ECharacterState MoveOnGround(CharacterContext& context, ECharacterState state, ICharacterContextHelper& helper,
                             const GlidingSettings& heights, float deltaTime) {
    helper.Move(context);
    helper.Rotate(context, deltaTime);
    if (helper.IsPlayerUnderWater(context)) {
        return ECharacterState::Water;
    }
    if (context.PlayerRigidbody->IsGrounded) {
        return context.Command == ECharacterCommand::Jump ? ECharacterState::Jumping : state;
    }
    return IsHigherThan(context, heights.HeightToFalling) ? ECharacterState::Falling : state;
}

} // namespace

void GroundState::Enter(CharacterContext& context) {
    Show(_animator, context, EAnimationState::Idle);
}

ECharacterState GroundState::Update(CharacterContext& context, float deltaTime) {
    if (const ECharacterState next = MoveOnGround(context, Id(), _helper, _heights, deltaTime); next != Id()) {
        return next;
    }
    switch (context.Command) {
    case ECharacterCommand::Sprint:
        return ECharacterState::Sprint;
    case ECharacterCommand::StartJetpack:
        return ECharacterState::JetpackFlying;
    default:
        return Id();
    }
}

void JetpackFlyingState::Enter(CharacterContext& context) {
    Switch(context, true);
}

void JetpackFlyingState::Exit(CharacterContext& context) {
    Switch(context, false);
}

void JetpackFlyingState::Switch(const CharacterContext& context, bool isOn) {
    constexpr float Thrust = 2;
    const core::EntityId player = context.Player->EntityId;
    _bodies.SetVerticalImpulse(player, isOn ? Thrust : 0);
    _bus.Fire(PlayerJetpackStateChangeSignal{player, isOn});
}

ECharacterState JetpackFlyingState::Update(CharacterContext& context, float deltaTime) {
    if (context.Command == ECharacterCommand::StopJetpack) {
        return ECharacterState::Falling;
    }
    _helper.Move(context);
    _helper.Rotate(context, deltaTime);
    return Id();
}

void FallingState::Enter(CharacterContext& context) {
    Show(_animator, context, EAnimationState::IsFalling);
    context.FallingSeconds = 0;
}

ECharacterState FallingState::Update(CharacterContext& context, float deltaTime) {
    constexpr float SecondsToGlide = 1;
    constexpr float MinMoveInputToGlide = 0.5f;

    _helper.Move(context);
    _helper.Rotate(context, deltaTime);
    context.FallingSeconds += deltaTime;
    if (context.Command == ECharacterCommand::StartJetpack) {
        return ECharacterState::JetpackFlying;
    }
    if (IsLowerThan(context, _settings.HeightToGround)) {
        return ECharacterState::OnGround;
    }
    if (_settings.Enabled && IsHigherThan(context, _settings.HeightToGlide) &&
        context.FallingSeconds > SecondsToGlide && context.Input->MoveInput.y > MinMoveInputToGlide) {
        return ECharacterState::Gliding;
    }
    return _helper.IsPlayerUnderWater(context) ? ECharacterState::Water : Id();
}

void GlidingState::Enter(CharacterContext& context) {
    context.Pause = 0.1f;
    Show(_animator, context, EAnimationState::IsAirdrop);
}

ECharacterState GlidingState::Update(CharacterContext& context, float deltaTime) {
    Glide(context, deltaTime);
    if (_helper.IsPlayerUnderWater(context)) {
        return ECharacterState::Water;
    }
    if (context.Pause > 0) {
        context.Pause -= deltaTime;
        return Id();
    }
    return IsLowerThan(context, _settings.HeightToFalling) ? ECharacterState::Falling : Id();
}

/// Keeps the player's speed and direction, and levels the view.
void GlidingState::Exit(CharacterContext& context) {
    const float upwards = context.Body->Gliding.y;
    const core::Vector3 ahead = core::QuaternionUtility::Rotate(context.Transform->Rotation(), {0, 0, 1});
    context.PlayerRigidbody->RigidBody->SetLinearVelocity(Up * FallingSpeed(upwards) +
                                                          ahead * GlidingSpeed(upwards, context.Input->MoveInput.y));
    context.Body->Look.y = 0;
    context.Body->Gliding = {};
}

void GlidingState::Glide(CharacterContext& context, float deltaTime) {
    constexpr float TiltPerLook = 0.01f;
    constexpr float DampingsPerSecond = 60;
    constexpr float BasePitch = -38; // degrees; the player looks down at the landing spot
    constexpr float PitchPerTilt = 25;
    const core::Vector2 tilt = context.Body->Gliding + context.Input->LookInput * TiltPerLook;
    const float sideways = std::clamp(tilt.x, -1.0f, 1.0f);
    const float upwards = std::clamp(tilt.y, -1.0f, 1.0f);

    const core::Quaternion rotation = context.Transform->Rotation();
    const core::Vector3 movement = core::QuaternionUtility::Rotate(rotation, {0, 0, 1}) *
                                   (GlidingSpeed(upwards, context.Input->MoveInput.y) * deltaTime);
    core::Vector3 position = context.Transform->Position() + Up * (FallingSpeed(upwards) * deltaTime);
    if (IsFree(position, movement)) {
        position += movement;
    }
    _bodies.Teleport(context.Player->EntityId, position, rotation);
    const core::Quaternion turned =
        rotation * core::QuaternionUtility::RotationAxisDeg(Up, sideways * _settings.RotateAngle * deltaTime);
    context.Transform->SetRotation(turned);
    context.Body->Look = {core::QuaternionUtility::GetYawPitchRollDeg(turned).y(), BasePitch + upwards * PitchPerTilt};
    Animate(_animator, context, &IAnimatorController::SetMoveDirection, {-sideways, 0, -upwards});
    Animate(_animator, context, &IAnimatorController::SetLookPoint, context.Body->LookAt);
    const float dampings = deltaTime * DampingsPerSecond; // makes the damping independent of the frame rate
    context.Body->Gliding = {sideways * std::pow(_settings.HorizontalDamping, dampings),
                             upwards * std::pow(_settings.VerticalDamping, dampings)};
}

bool GlidingState::IsFree(const core::Vector3& feet, const core::Vector3& movement) const {
    physics::RaycastHitResult wall;
    const float length = movement.length();
    return length == 0 || !_physics.SphereCast(feet + BodyConst::CenterOffset, BodyConst::PlayerRadius,
                                               movement / length, wall, length, physics::LayerMasks::Map());
}

float GlidingState::FallingSpeed(float tilt) const {
    // 0 in the flattest glide, 1 in the steepest.
    const float dive = _settings.FallingVerticalLookRatio.Evaluate((tilt - 1) * -0.5f);
    return -_settings.FallingSpeed * (dive * (1 - _settings.PreventFallingRatio) + _settings.PreventFallingRatio);
}

float GlidingState::GlidingSpeed(float tilt, float moveForwards) const {
    const float push = moveForwards > 0 ? _settings.GlideAcceleration : _settings.GlideDeceleration;
    return moveForwards * push + _settings.GlideSpeed * (1 + tilt * _settings.GlideAccelerationByAngleRatio);
}

void JumpingState::Enter(CharacterContext& context) {
    _bodies.Jump(context.Player->EntityId, context.Character->CurrentModel.JumpForce);
    Show(_animator, context, EAnimationState::Jump);
    context.Pause = 0.5f;
}

ECharacterState JumpingState::Update(CharacterContext& context, float deltaTime) {
    _helper.Move(context);
    _helper.Rotate(context, deltaTime);
    if (context.Command == ECharacterCommand::StartJetpack) {
        return ECharacterState::JetpackFlying;
    }
    if (context.Pause > 0) {
        context.Pause -= deltaTime;
        return Id();
    }
    if (IsLowerThan(context, _heights.HeightFromJump)) {
        if (_camera && _localPlayer && _localPlayer->IsLocal(context.Player->EntityId)) {
            _camera->Shake(game::ShakeId("Landing"), 0, true);
        }
        return ECharacterState::OnGround;
    }
    if (IsHigherThan(context, _heights.HeightToFalling)) {
        return ECharacterState::Falling;
    }
    return _helper.IsPlayerUnderWater(context) ? ECharacterState::Water : Id();
}

void SprintState::Enter(CharacterContext& context) {
    Show(_animator, context, EAnimationState::Run);
}

ECharacterState SprintState::Update(CharacterContext& context, float deltaTime) {
    if (const ECharacterState next = MoveOnGround(context, Id(), _helper, _heights, deltaTime); next != Id()) {
        return next;
    }
    const bool isOver = !IsFastEnoughToSprint(context, _settings) || context.Command == ECharacterCommand::StopSprint;
    return isOver ? ECharacterState::OnGround : Id();
}

void WaterState::Enter(CharacterContext& context) {
    _bodies.Teleport(context.Player->EntityId, FindSafePosition(context.Transform->Position()),
                     context.Transform->Rotation());
}

core::Vector3 WaterState::FindSafePosition(const core::Vector3& position) const {
    constexpr float Step = 10;
    const game::SceneInfo scene = _sceneInfos.Get(_match.Scene);

    // Inland is towards the centre of the map. At the centre itself, any direction will do.
    const core::Vector3 toCenter(-position.x(), 0, -position.z());
    const core::Vector3 inland =
        toCenter.length() < 0.001f ? core::Vector3(0, 0, 1) : core::Vector3(toCenter.normalized());

    const bool hasShore = scene.ShoreHeight > 0;
    const core::Vector3 start = hasShore ? FindShore(position, inland, scene.ShoreHeight) : position;
    const int attempts = hasShore ? 5 : 100;
    for (int i = 1; i <= attempts; ++i) {
        const core::Vector3 next = start + inland * (Step * static_cast<float>(i));
        if (const auto safe = FindStandingPosition({next.x(), scene.HighestHeight, next.z()})) {
            return *safe;
        }
    }
    core::Logger::LogError("We cannot find the shore. it's something weird !");
    return Up * scene.HighestHeight;
}

std::optional<core::Vector3> WaterState::FindStandingPosition(const core::Vector3& above) const {
    constexpr float MaxDrop = 100;
    constexpr float DistanceToGround = 2; // metres; less under a low ceiling
    physics::RaycastHitResult ground;
    if (!_physics.SphereCast(above, BodyConst::PlayerRadius, -Up, ground, MaxDrop, physics::LayerMasks::Map())) {
        return {};
    }
    const float room = above.y() + BodyConst::PlayerRadius - ground.point.y() - BodyConst::PlayerHeight;
    if (room < 0) {
        return {};
    }
    return core::Vector3(above.x(), ground.point.y() + std::min(room, DistanceToGround), above.z());
}

core::Vector3 WaterState::FindShore(const core::Vector3& position, const core::Vector3& inland,
                                    float shoreHeight) const {
    physics::RaycastHitResult hit;
    const core::Vector3 origin(position.x(), shoreHeight * 0.5f, position.z());
    const bool isFound = _physics.Raycast(origin, inland, hit, position.length(), physics::LayerMasks::Map());
    return isFound ? hit.point : core::Vector3();
}

} // namespace players
