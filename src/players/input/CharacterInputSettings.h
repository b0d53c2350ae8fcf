#pragma once

#include "core/config/JsonRange.h"

#include <boost/describe.hpp>

#include <cmath>

namespace players {

/// Angles in degrees; stick angles are measured from straight ahead.
struct CharacterInputSettings {
    static constexpr core::JsonRange Ranges[] = {{"LerpPower", 0.01, 1}}; // bots can't turn if it is 0 or more than 1

    float LerpPower = 0.5f; // fraction of a turn that bots' bodies complete in 1/60 of a second
    float MaxAngle = 80;    // upper limit of the view's pitch, in degrees; MinAngle is the lower one
    float MinAngle = -70;
    // Players move straight forwards if the stick's angle is below this value, and straight backwards if it is above
    // BackwardAngle.
    float ForwardAngle = 10;
    float BackwardAngle = 170;
    float MinAsideAngle = 80; // players move straight sideways between this stick angle and MaxAsideAngle
    float MaxAsideAngle = 100;
    float CanSprintAngle = 50;
    float CanSprintLength = 1;
    float SprintBlockVelocity = 4.5f;
    float StickDeadZone = 0.1f;

    const char* Fault() const { return MinAngle < MaxAngle ? "" : "MaxAngle: expected more than MinAngle"; }
    /// Returns the fraction of a turn completed in this time, for bots' bodies and for smoothing the camera's pitch.
    float TurnFraction(float seconds) const { return 1 - std::pow(1 - LerpPower, seconds * 60); }
};
BOOST_DESCRIBE_STRUCT(CharacterInputSettings, (),
                      (LerpPower, MaxAngle, MinAngle, ForwardAngle, BackwardAngle, MinAsideAngle, MaxAsideAngle,
                       CanSprintAngle, CanSprintLength, SprintBlockVelocity, StickDeadZone))

} // namespace players
