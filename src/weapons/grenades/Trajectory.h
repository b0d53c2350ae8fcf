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

/// The flight of objects that only gravity acts on.
namespace TrajectoryMath {

/// Returns the position and velocity one step later.
std::pair<core::Vector3, core::Vector3> Integrate(float delta, const core::Vector3& position,
                                                  const core::Vector3& velocity);

/// Fills the lists with the start and a point for each step, until they are full or the flight comes down below the
/// target height. Returns the number of points after the start.
int32_t CalculateTrajectory(std::span<core::Vector3> positions, std::span<core::Vector3> velocities,
                            const core::Vector3& origin, const core::Vector3& velocity, float delta,
                            float targetHeight);

/// The two angles at which a throw hits its target. Each is stored as 180 degrees minus the elevation, wrapped to the
/// range from -180 to 180.
struct HitAngles {
    float High = 0;
    float Low = 0;
};

/// Returns the two angles that hit a target at this speed, or nullopt if the target is out of reach.
std::optional<HitAngles> GetAngleToHitTarget(float speed, const core::Vector3& origin, const core::Vector3& target);

/// Returns the time in seconds until the object falls below height 0, at most 30.
float GetTimeToHitTarget(const core::Vector3& origin, const core::Vector3& velocity, float delta);

} // namespace TrajectoryMath

/// The arc that an object would follow if it were thrown now.
class TrajectoryData {
public:
    /// A larger `distance`, in metres, makes the throw faster; it isn't how far the object flies. `angle` is added to
    /// the pitch of the aim, in degrees; positive angles point down.
    TrajectoryData(float distance, float angle) : _distance(distance), _lastAngle(angle) {}

    void RefreshTrajectory(const physics::PhysTransform& owner, const core::Ray& aim, const core::Vector3& origin);

    /// Returns the initial velocity of the throw.
    const core::Vector3& Velocity() const { return _velocity; }
    /// Returns the origin and the points after it, a tenth of a second apart.
    std::span<const core::Vector3> Positions() const { return std::span(_positions).first(_count); }

private:
    std::array<core::Vector3, 20> _positions;
    size_t _count = 0;
    core::Vector3 _velocity;
    float _distance;
    float _lastAngle;
};

} // namespace weapons
