/*
 * Steers a bot's aim by adding pitch and yaw corrections to AimLookOffset, and tests whether a
 * target is in front of the bot with a clear line of fire. Both ways of aiming share
 * GetWantedLook, which combines the direction to the target with the stored error. SetAimToTarget
 * applies the whole correction at once, while Update waits for the reaction time and then turns at
 * limited speed towards the target stored in the component.
 */
#include "bots/aiming/AiAimingSystem.h"

#include "bots/aiming/Viewpoint.h"
#include "core/math/Angles.h"
#include "core/math/FloatExtension.h"
#include "weapons/aiming/VisionCones.h"

#include <numbers>

namespace bots {

namespace QuaternionUtility = core::QuaternionUtility;

bool AiAimingSystem::IsTargetInAimingCone(core::EntityId bot, float fov, const core::Vector3& aimTarget) const {
    constexpr float AlwaysInCone = 1; // metres; closer targets count as inside the cone in any direction
    const auto& transform = *_entities.Get<physics::PhysTransform>(bot);
    // Being close replaces only the cone test; the line of fire must be clear in either case.
    const bool isInCone = transform.Position().distance(aimTarget) < AlwaysInCone ||
                          weapons::HorizontalVisionCone(fov, FacingOf(transform)).IsInCone(aimTarget);
    return isInCone && _line.IsUnobstructed(AimingMuzzleOf(transform, _settings), AimPointOver(aimTarget, _settings));
}

bool AiAimingSystem::IsTargetInAimingCone(core::EntityId bot) const {
    const auto& aiming = *_entities.Get<AiAiming>(bot);
    return IsTargetInAimingCone(bot, aiming.AimingFov, aiming.Target);
}

std::optional<core::Quaternion> AiAimingSystem::GetWantedLook(const AiAiming& aiming, const players::Body& body) const {
    const core::Vector3 direction = AimPointOver(aiming.Target, _settings) - body.MuzzlePosition;
    // A vertical direction has no defined yaw, so there is no look to return and callers leave the
    // offset as it is.
    if (core::FloatExtension::IsZero(std::hypot(direction.x(), direction.z()))) {
        return {};
    }
    // The error is multiplied on the right, so it tilts the aim relative to the direction to the
    // target, not to the world's axes.
    return (QuaternionUtility::LookRotation(direction) * aiming.AimErrorRotation).normalized();
}

/// Moves the aim by the difference between `look` and the body's view direction.
static void Correct(AiAiming& aiming, const players::Body& body, const core::Quaternion& look) {
    const core::Vector3 to = QuaternionUtility::GetYawPitchRollDeg(look);
    const core::Vector3 from = GetLookRotationEuler(body);
    aiming.AimLookOffset += core::Vector3(core::DeltaAngle(from.x(), to.x()), core::DeltaAngle(from.y(), to.y()), 0);
}

void AiAimingSystem::SetAimToTarget(core::EntityId bot, const core::Vector3& aimTarget, float aimErrorAngle) {
    auto& aiming = *_entities.Get<AiAiming>(bot);
    const auto& body = *_entities.Get<players::Body>(bot);
    aiming.Target = aimTarget;
    // ErrorUpdateTime isn't touched, so Update may replace this error as early as its next call.
    aiming.AimErrorRotation = aimErrorAngle > 0 ? RandomError(aimErrorAngle) : core::Quaternion::getIdentity();
    if (const auto wanted = GetWantedLook(aiming, body)) {
        Correct(aiming, body, *wanted);
    }
}

void AiAimingSystem::Update(core::EntityId bot) {
    auto& aiming = *_entities.Get<AiAiming>(bot);
    const auto& body = *_entities.Get<players::Body>(bot);
    const auto now = static_cast<float>(_clock.Realtime());
    aiming.DrawDebugInfo = true;
    if (now - aiming.ErrorUpdateTime > aiming.AimingErrorUpdateFrequency) {
        aiming.ErrorUpdateTime = now;
        if (aiming.AimingErrorAngle > 0) {
            aiming.AimErrorRotation = RandomError(aiming.AimingErrorAngle);
        }
    }
    const auto wanted = GetWantedLook(aiming, body);
    if (!wanted) {
        return;
    }
    aiming.DirectionToTarget = QuaternionUtility::Rotate(*wanted, {0, 0, 1});

    const core::Quaternion look = GetLookRotation(body);
    // The angle is measured to the look with the error included, so a bot can count as on target
    // while aiming slightly beside it. Each such frame restarts the reaction time.
    if (QuaternionUtility::Angle(look, *wanted) < aiming.HitFov) {
        aiming.LastAimedTime = now;
    } else if (now - aiming.LastAimedTime > aiming.AimingReaction) {
        // LastAimedTime stays unchanged during the correction, so turning goes on every frame
        // without a new delay. With the default values, a bot that is 10 degrees off waits 1
        // second, then needs about 1.8 seconds at 5 degrees per second to come within 1 degree.
        Correct(aiming, body, QuaternionUtility::RotateTowards(look, *wanted, aiming.AimingSpeed * _clock.DeltaTime()));
    }
}

core::Quaternion AiAimingSystem::RandomError(float angle) {
    // The angle is split into pitch and yaw by cosine and sine: for 7 degrees, a quarter turn
    // gives no pitch and 7 degrees of yaw.
    const float direction = _random.Value() * 2 * std::numbers::pi_v<float>;
    return QuaternionUtility::RotationYawPitchRollDeg(
        {core::trig::Cos(direction) * angle, core::trig::Sin(direction) * angle, 0});
}

} // namespace bots
