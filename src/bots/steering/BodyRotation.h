#pragma once

#include "core/ids/Ids.h"
#include "core/math/Vectors.h"

namespace bots {

/// Component: where a bot turns.
struct BodyRotation {
    core::Vector3 Target;
    bool IsRotationComplete = false; // as the last update found it
    float RotationSpeed = 0;         // degrees per second
    float ErrorAngle = 0;            // degrees that it looks past the target
    float Speed = 0;                 // of the present turn, in degrees per second
    double TurnedAt = 0;             // game time of its last frame
};

/// Turns bots. Acts only for whom it is called.
class IBodyRotationSystem {
public:
    virtual ~IBodyRotationSystem() = default;

    /// How far the target would have to turn to look at the bot, in degrees.
    virtual float GetTargetForwardAngleToPlayer(core::EntityId bot, core::EntityId target) const = 0;
    /// How far the bot would have to turn sideways to look at the point, in degrees.
    virtual float GetHAngleToTarget(core::EntityId bot, const core::Vector3& target) const = 0;
    /// One frame's turn towards the target.
    virtual void Update(core::EntityId bot) = 0;
};

} // namespace bots
