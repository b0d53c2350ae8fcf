#include "bots/aiming/AiAimingSystem.h"

#include "bots/aiming/Viewpoint.h"
#include "core/math/Angles.h"
#include "core/math/FloatExtension.h"
#include "weapons/aiming/VisionCones.h"

#include <numbers>

namespace bots {

namespace QuaternionUtility = core::QuaternionUtility;

bool AiAimingSystem::IsTargetInAimingCone(core::EntityId bot, float fov, const core::Vector3& aimTarget) const {
    constexpr float AlwaysInCone = 1; // metres
    const auto& transform = *_entities.Get<physics::PhysTransform>(bot);
    const bool isInCone = transform.Position().distance(aimTarget) < AlwaysInCone ||
                          weapons::HorizontalVisionCone(fov, FacingOf(transform)).IsInCone(aimTarget);
    return isInCone && _line.IsUnobstructed(AimingMuzzleOf(transform, _settings), AimPointOver(aimTarget, _settings));
}

bool AiAimingSystem::IsTargetInAimingCone(core::EntityId bot) const {
    const auto& aiming = *_entities.Get<AiAiming>(bot);
    return IsTargetInAimingCone(bot, aiming.AimingFov, aiming.Target);
}

void AiAimingSystem::Update(core::EntityId bot) {
    auto& aiming = *_entities.Get<AiAiming>(bot);
    const auto& body = *_entities.Get<players::Body>(bot);
    const auto now = static_cast<float>(_clock.GameSeconds());
    aiming.DrawDebugInfo = true;
    if (now - aiming.ErrorUpdateTime > aiming.AimingErrorUpdateFrequency) {
        aiming.ErrorUpdateTime = now;
        if (aiming.AimingErrorAngle > 0) {
            aiming.AimErrorRotation = DrawError(aiming.AimingErrorAngle);
        }
    }
    const core::Vector3 way = AimPointOver(aiming.Target, _settings) - body.MuzzlePosition;
    if (core::FloatExtension::IsZero(std::hypot(way.x(), way.z()))) {
        return; // above or below: no way to turn
    }
    const core::Quaternion wanted = (QuaternionUtility::LookRotation(way) * aiming.AimErrorRotation).normalized();
    aiming.DirectionToTarget = QuaternionUtility::Rotate(wanted, {0, 0, 1});

    const core::Quaternion look = GetLookRotation(body);
    if (QuaternionUtility::Angle(look, wanted) < aiming.HitFov) {
        aiming.LastAimedTime = now;
    } else if (now - aiming.LastAimedTime > aiming.AimingReaction) {
        const core::Vector3 step = QuaternionUtility::GetYawPitchRollDeg(
            QuaternionUtility::RotateTowards(look, wanted, aiming.AimingSpeed * _clock.DeltaTime()));
        const core::Vector3 from = GetLookRotationEuler(body);
        aiming.AimLookOffset +=
            core::Vector3(core::DeltaAngle(from.x(), step.x()), core::DeltaAngle(from.y(), step.y()), 0);
    }
}

core::Quaternion AiAimingSystem::DrawError(float angle) {
    const float direction = _random.Value() * 2 * std::numbers::pi_v<float>;
    return QuaternionUtility::RotationYawPitchRollDeg(
        {core::trig::Cos(direction) * angle, core::trig::Sin(direction) * angle, 0});
}

} // namespace bots
