#pragma once

#include <boost/describe.hpp>

namespace weapons {

/// How fast a rocket gets to turn, in degrees a second for every second, by how far away it was launched: falls
/// smoothly from the first value to the second.
struct AccelerationTurnCurve {
    float Dist1 = 0; // metres
    float Acceleration1 = 1000;
    float Dist2 = 20;
    float Acceleration2 = 80;
};
BOOST_DESCRIBE_STRUCT(AccelerationTurnCurve, (), (Dist1, Acceleration1, Dist2, Acceleration2))

/// How rockets follow their targets.
struct HomingBulletMovingSettings {
    float TurnSpeed = 45; // degrees a second, at launch
    AccelerationTurnCurve TurnAcceleration;
    float SeekerCone = 90;   // degrees off its way; a target beyond is lost from sight
    float SeekerRange = 100; // metres
};
BOOST_DESCRIBE_STRUCT(HomingBulletMovingSettings, (), (TurnSpeed, TurnAcceleration, SeekerCone, SeekerRange))

} // namespace weapons
