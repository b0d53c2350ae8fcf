#include "bots/steering/BodyRotationSystem.h"

#include "bots/aiming/AiAiming.h"
#include "core/math/Angles.h"
#include "core/math/FloatExtension.h"
#include "core/math/QuaternionUtility.h"
#include "core/math/VectorUtility.h"
#include "physics/PhysTransform.h"
#include "players/bodies/Body.h"
#include "players/character/Character.h"

#include <algorithm>
#include <cmath>

namespace bots {

using core::DeltaAngle;

float BodyRotationSystem::GetTargetForwardAngleToPlayer(core::EntityId bot, core::EntityId target) const {
    const auto& other = *_entities.Get<physics::PhysTransform>(target);
    const core::Vector3 forward = core::QuaternionUtility::Rotate(other.Rotation(), {0, 0, 1});
    return core::Vector3Utility::Angle(forward,
                                       _entities.Get<physics::PhysTransform>(bot)->Position() - other.Position());
}

float BodyRotationSystem::GetHAngleToTarget(core::EntityId bot, const core::Vector3& target) const {
    const float yaw = _entities.Get<physics::PhysTransform>(bot)->RotationEuler().y();
    return std::abs(DeltaAngle(yaw, LookAt(bot, target).y()));
}

void BodyRotationSystem::Update(core::EntityId bot) {
    constexpr float Complete = 1; // degrees from the target at which a turn counts as complete
    auto& rotation = *_entities.Get<BodyRotation>(bot);
    const core::Vector3 look = GetLookRotationEuler(*_entities.Get<players::Body>(bot));
    const core::Vector3 wanted = LookAt(bot, rotation.Target) + _entities.Get<AiAiming>(bot)->AimLookOffset;

    const core::Vector2 gap{DeltaAngle(look.y(), wanted.y()), -DeltaAngle(look.x(), wanted.x())};
    rotation.IsRotationComplete = std::abs(gap.x) < Complete;
    const float left = gap.Length();
    const float limit = _entities.Get<players::Character>(bot)->CurrentModel.RotationSpeedLimit;
    const float step = std::min(GetTurnStep(rotation, gap), limit);
    const core::Vector2 turn = step < left ? gap * (step / left) : gap;
    if (!core::FloatExtension::IsZero(turn.x) || !core::FloatExtension::IsZero(turn.y)) {
        _input.SetLookInput(bot, turn, _clock.DeltaTime());
    }
}

float BodyRotationSystem::GetTurnStep(BodyRotation& rotation, const core::Vector2& gap) const {
    constexpr float SecondsToFullSpeed = 0.12f; // also the time from full speed to rest
    // Degrees per second; slower turns need no acceleration, so that bots can follow a target closely.
    constexpr float Slow = 70;
    constexpr double MaxPause = 0.1;
    const float seconds = _clock.DeltaTime();
    const float push = rotation.RotationSpeed / SecondsToFullSpeed;
    const double now = _clock.Realtime();
    const bool isContinued = now - std::exchange(rotation.LastTurnTime, now) <= MaxPause;
    const float left = gap.Length();
    if (left == 0) {
        rotation.Velocity = {};
        return 0;
    }
    const core::Vector2 direction = gap * (1 / left);
    // Only the part of the last turn that went the same way counts, so that bots also start slowly when they turn back.
    const float speed = isContinued ? rotation.Velocity.Dot(direction) : 0;
    const float stoppable = std::sqrt(2 * push * left);
    const float next =
        std::min({rotation.RotationSpeed, std::max(speed + push * seconds, Slow), std::max(stoppable, Slow)});
    rotation.Velocity = direction * next;
    return next * seconds;
}

core::Vector3 BodyRotationSystem::LookAt(core::EntityId bot, const core::Vector3& target) const {
    const core::Vector3 direction = target - _entities.Get<physics::PhysTransform>(bot)->Position();
    if (core::FloatExtension::IsZero(std::hypot(direction.x(), direction.z()))) {
        // The target is directly above or below, so there is no direction to turn in.
        return GetLookRotationEuler(*_entities.Get<players::Body>(bot));
    }
    core::Quaternion look = core::QuaternionUtility::LookRotation(direction);
    if (const float error = _entities.Get<BodyRotation>(bot)->ErrorAngle; error > 0) {
        look = look * core::QuaternionUtility::RotationAxisDeg({0, 1, 0}, error);
    }
    return core::QuaternionUtility::GetYawPitchRollDeg(look);
}

} // namespace bots
