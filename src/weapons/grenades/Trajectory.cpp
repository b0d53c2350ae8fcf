/*
 * Computes the flight of thrown objects in two ways: step by step through Integrate, and with a
 * closed formula for the angles that reach a target. TrajectoryData::RefreshTrajectory turns the
 * owner's position and aim into a launch velocity, then fills the list of points with
 * CalculateTrajectory. Velocity and Positions return the results of the last refresh, so it has to
 * run before they are of use.
 */
#include "weapons/grenades/Trajectory.h"

#include "core/math/Angles.h"
#include "core/math/QuaternionUtility.h"
#include "physics/PhysEngine.h"
#include "physics/PhysTransform.h"

#include <cmath>

namespace weapons {

std::pair<core::Vector3, core::Vector3> TrajectoryMath::Integrate(float delta, const core::Vector3& position,
                                                                  const core::Vector3& velocity) {
    const core::Vector3 next = velocity + physics::PhysEngine::Gravity * delta;
    // Moving at the mean of the old and new velocity is exact under constant gravity, whatever the
    // step. With gravity -10, an upward speed of 5 drops to 4 in 0.1 s, and the object rises 0.45.
    return {position + (velocity + next) * (delta / 2), next};
}

int32_t TrajectoryMath::CalculateTrajectory(std::span<core::Vector3> positions, std::span<core::Vector3> velocities,
                                            const core::Vector3& origin, const core::Vector3& velocity, float delta,
                                            float targetHeight) {
    const size_t count = std::min(positions.size(), velocities.size());
    if (count == 0) {
        return 0;
    }
    positions[0] = origin;
    velocities[0] = velocity;
    size_t last = 0;
    while (last + 1 < count) {
        const auto [position, speed] = Integrate(delta, positions[last], velocities[last]);
        // Both conditions are needed: a flight that starts below the target height may still be
        // rising towards it. The point below the target isn't stored.
        if (position.y() < positions[last].y() && position.y() < targetHeight) {
            break;
        }
        ++last;
        positions[last] = position;
        velocities[last] = speed;
    }
    return static_cast<int32_t>(last);
}

std::optional<TrajectoryMath::HitAngles> TrajectoryMath::GetAngleToHitTarget(float speed, const core::Vector3& origin,
                                                                             const core::Vector3& target) {
    const core::Vector3 offset = target - origin;
    const float distance = std::hypot(offset.x(), offset.z());
    const float gravity = physics::PhysEngine::Gravity.y();
    const float square = speed * speed;
    // Negative when the speed is too low to reach the target at any angle.
    const float discriminant = square * square - gravity * (square * -2 * offset.y() + distance * distance * gravity);
    if (discriminant < 0) {
        return std::nullopt;
    }
    const float root = std::sqrt(discriminant);
    // Gravity is negative, so the second argument is too, which gives 180 degrees minus the
    // elevation. With speed 10, gravity -10 and a level target 10 m away, the root is 0 and both
    // angles are 135, an elevation of 45.
    const auto angle = [&](float rise) { return core::trig::Atan2(rise, distance * gravity) * core::DegreesPerRadian; };
    return HitAngles{.High = angle(square + root), .Low = angle(square - root)};
}

float TrajectoryMath::GetTimeToHitTarget(const core::Vector3& origin, const core::Vector3& velocity, float delta) {
    constexpr float MaxSeconds = 30;
    core::Vector3 position = origin;
    core::Vector3 speed = velocity;
    // A step of zero or less would never reach the limit, so it skips the loop and returns the
    // maximum.
    for (float seconds = delta; delta > 0 && seconds < MaxSeconds; seconds += delta) {
        const float height = position.y();
        std::tie(position, speed) = Integrate(delta, position, speed);
        if (position.y() < height && position.y() < 0) {
            // The end of the step that crossed height 0, so the result can be up to one step late.
            // A fall from height 1 with gravity -10 and steps of 0.5 s returns 0.5, not 0.447.
            return seconds;
        }
    }
    return MaxSeconds;
}

void TrajectoryData::RefreshTrajectory(const physics::PhysTransform& owner, const core::Ray& aim,
                                       const core::Vector3& origin) {
    using namespace core::QuaternionUtility;
    constexpr float SpeedPerMetre = 1.2f;
    constexpr float StepSeconds = 0.1f;
    const core::Vector3 forward(0, 0, 1);
    const core::Vector3 destination = owner.Position() + Rotate(owner.Rotation(), forward) * _distance;
    // The extra pitch is applied first, so it tilts the throw relative to the aim and not to the
    // world.
    const core::Vector3 direction =
        Rotate(LookRotation(aim.Direction), Rotate(RotationYawPitchRollDeg({_lastAngle, 0, 0}), forward));
    // The speed depends on the distance from the hand to a point ahead of the owner's feet. With
    // _distance 10 and the hand at (0.2, 1.5, 0.3) from the feet, that is about 9.82 m, or 11.8
    // m/s.
    _velocity = direction * (destination.distance(origin) * SpeedPerMetre);
    std::array<core::Vector3, std::tuple_size_v<decltype(_positions)>> velocities;
    // One is added for the origin, which the returned number leaves out. Twenty points cover at
    // most 1.9 s.
    _count = 1 + static_cast<size_t>(
                     TrajectoryMath::CalculateTrajectory(_positions, velocities, origin, _velocity, StepSeconds, 0));
}

} // namespace weapons
