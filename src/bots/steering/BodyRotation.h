#pragma once

#include "core/ids/Ids.h"
#include "core/math/Vectors.h"

namespace bots {

/// Component: how a bot turns towards a target.
struct BodyRotation {
    core::Vector3 Target;
    bool IsRotationComplete = false; // as of the last update
    float RotationSpeed = 0;         // top speed, in degrees per second
    float ErrorAngle = 0;    // how far to the right of the target the bot turns, in degrees; ignored if negative
    core::Vector2 Velocity;  // of the last frame's turn to the right and up, in degrees per second
    double LastTurnTime = 0; // game time of the turn's last frame
};

/// Turns bots towards their targets.
class IBodyRotationSystem {
public:
    virtual ~IBodyRotationSystem() = default;

    /// Returns how far the target would have to turn to face the bot, in degrees.
    virtual float GetTargetForwardAngleToPlayer(core::EntityId bot, core::EntityId target) const = 0;
    /// Returns how far the bot would have to turn sideways to face the point, in degrees. Includes the current
    /// ErrorAngle of the bot's BodyRotation.
    virtual float GetHAngleToTarget(core::EntityId bot, const core::Vector3& target) const = 0;
    /// Turns the bot towards its target for one frame.
    virtual void Update(core::EntityId bot) = 0;
};

} // namespace bots
