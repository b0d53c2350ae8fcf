#pragma once

#include <boost/describe.hpp>

#include <cmath>

namespace players {

/// Angles in degrees; stick angles are measured from straight ahead.
struct CharacterInputSettings {
    float LerpPower = 0.5f; // how far a bot's body turns toward its look in a 60th of a second
    float MaxAngle = 80;    // limits of the vertical look
    float MinAngle = -70;
    float ForwardAngle = 10; // below it, and above BackwardAngle, a move is purely forward or backward
    float BackwardAngle = 170;
    float MinAsideAngle = 80; // between these two a move is purely sideways
    float MaxAsideAngle = 100;
    float CanSprintAngle = 50;
    float CanSprintLength = 1;
    float SprintBlockVelocity = 4.5f;
    float StickDeadZone = 0.1f;

    /// The share of their way that bots' bodies, and views that nobody leads, turn in that time.
    float ShareOfTurn(float seconds) const { return 1 - std::pow(1 - LerpPower, seconds * 60); }
};
BOOST_DESCRIBE_STRUCT(CharacterInputSettings, (),
                      (LerpPower, MaxAngle, MinAngle, ForwardAngle, BackwardAngle, MinAsideAngle, MaxAsideAngle,
                       CanSprintAngle, CanSprintLength, SprintBlockVelocity, StickDeadZone))

} // namespace players
