#pragma once

#include "core/math/Geometry.h"

#include <array>
#include <optional>
#include <span>
#include <utility>

namespace physics {
class PhysTransform;
}

namespace weapons {

/// How things fly that nothing but gravity moves.
namespace TrajectoryMath {

/// The position and the velocity one step later.
std::pair<core::Vector3, core::Vector3> Integrate(float delta, const core::Vector3& position,
                                                  const core::Vector3& velocity);

/// Fills the lists with the start and a point for each step, as far as there is room, and until the flight comes down
/// below the target height. The number of points after the start.
int32_t CalculateTrajectory(std::span<core::Vector3> positions, std::span<core::Vector3> velocities,
                            const core::Vector3& origin, const core::Vector3& velocity, float delta,
                            float targetHeight);

/// Degrees: 180 less the elevation.
struct HitAngles {
    float High = 0;
    float Low = 0;
};

/// The two ways to hit a target at that speed; nothing when it is out of reach.
std::optional<HitAngles> GetAngleToHitTarget(float speed, const core::Vector3& origin, const core::Vector3& target);

/// Seconds until the flight comes down below height 0, at most 30.
float GetTimeToHitTarget(const core::Vector3& origin, const core::Vector3& velocity, float delta);

} // namespace TrajectoryMath

/// The arc on which something will fly if it is thrown now.
class TrajectoryData {
public:
    /// The strength in metres; the angle in degrees is added to the aim's, down being positive.
    TrajectoryData(float distance, float angle) : _distance(distance), _lastAngle(angle) {}

    void RefreshTrajectory(const physics::PhysTransform& owner, const core::Ray& aim, const core::Vector3& origin);

    /// The velocity of the throw.
    const core::Vector3& Velocity() const { return _velocity; }
    /// The origin and the points after it, a tenth of a second apart.
    std::span<const core::Vector3> Positions() const { return std::span(_positions).first(_count); }

private:
    std::array<core::Vector3, 20> _positions;
    size_t _count = 0;
    core::Vector3 _velocity;
    float _distance;
    float _lastAngle;
};

} // namespace weapons
