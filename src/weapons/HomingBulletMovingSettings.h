#pragma once

#include <boost/describe.hpp>

namespace weapons {

/// The turn acceleration of a rocket, in degrees per second squared. It depends on the target's distance at launch, and
/// falls smoothly from the first value to the second.
struct AccelerationTurnCurve {
    float Dist1 = 0; // distance to the target at launch, in metres
    float Acceleration1 = 1000;
    float Dist2 = 20;
    float Acceleration2 = 80;
};
BOOST_DESCRIBE_STRUCT(AccelerationTurnCurve, (), (Dist1, Acceleration1, Dist2, Acceleration2))

/// Settings for rockets that follow a target.
struct HomingBulletMovingSettings {
    float TurnSpeed = 45; // degrees per second, at launch
    AccelerationTurnCurve TurnAcceleration;
    float SeekerCone = 90;   // degrees from the rocket's direction; it ignores targets outside this cone
    float SeekerRange = 100; // metres
};
BOOST_DESCRIBE_STRUCT(HomingBulletMovingSettings, (), (TurnSpeed, TurnAcceleration, SeekerCone, SeekerRange))

} // namespace weapons
