/*
 * Works out positions around a target or a centre from transforms and random draws. The results
 * are plain geometry, and nothing is stored between calls, so asking twice can give two different
 * points.
 */
#include "bots/steering/EnvironmentPointsHelper.h"

#include "core/math/Angles.h"
#include "core/math/QuaternionUtility.h"
#include "core/math/VectorUtility.h"
#include "physics/PhysTransform.h"

#include <numbers>

namespace bots {

core::Vector3 EnvironmentPointsHelper::GetBestAttackPoint(core::EntityId bot, core::EntityId target, float radius,
                                                          float backAngle) const {
    const auto& other = *_entities.Get<physics::PhysTransform>(target);
    const core::Vector3 toBot = _entities.Get<physics::PhysTransform>(bot)->Position() - other.Position();
    const core::Vector3 forward = core::QuaternionUtility::Rotate(other.Rotation(), {0, 0, 1});
    // For a target at the origin facing +z, with radius 2 and backAngle 90, a bot at z = -5 sees
    // an angle of 180 and gets (0, 0, -2). At z = 5 the angle is 0, and it gets x = 2 or -2.
    if (core::Vector3Utility::Angle(forward, toBot) >= backAngle) {
        return other.Position() - forward * radius;
    }
    const core::Vector3 right = core::QuaternionUtility::Rotate(other.Rotation(), {1, 0, 0});
    return other.Position() + right * (_random.Value() > 0.5f ? radius : -radius);
}

core::Vector3 EnvironmentPointsHelper::GetRandomPointInAnnulus(core::EntityId bot, float innerRadius, float outerRadius,
                                                               const std::optional<core::Vector3>& center) const {
    const float angle = _random.Next(2 * std::numbers::pi_v<float>);
    const float distance = _random.Next(innerRadius, outerRadius);
    // The offset has no height, so the point stays level with the centre.
    return (center ? *center : _entities.Get<physics::PhysTransform>(bot)->Position()) +
           core::Vector3(core::trig::Cos(angle), 0, core::trig::Sin(angle)) * distance;
}

} // namespace bots
