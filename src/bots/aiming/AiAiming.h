#pragma once

#include "core/ids/Ids.h"
#include "core/math/Vectors.h"

namespace bots {

/// Component: how a bot aims. Angles are in degrees, times in seconds of the game.
struct AiAiming {
    core::Vector3 Target;                 // the feet of whom it aims at
    core::Vector3 AimLookOffset;          // correction of the look: x pitch, y yaw
    float AimingFov = 0;                  // in which a target counts as aimed at
    float HitFov = 1;                     // within which nothing is left to correct
    float AimingReaction = 1;             // seconds off target before it corrects
    float AimingSpeed = 5;                // of the correction, per second
    float AimingErrorUpdateFrequency = 5; // seconds for which it errs the same way
    float AimingErrorAngle = 7;
    float LastAimedTime = 0;
    float ErrorUpdateTime = 0;
    core::Quaternion AimErrorRotation = core::Quaternion::getIdentity();
    core::Vector3 DirectionToTarget; // as it wants to aim, errors included
    bool DrawDebugInfo = false;      // it has aimed since that was last drawn
};

/// Moves the aim of bots as people do: late, and a little off. Acts only for whom it is called.
class IAiAimingSystem {
public:
    virtual ~IAiAimingSystem() = default;

    /// Whether the body is turned to the target and nothing stands in the way of a shot.
    virtual bool IsTargetInAimingCone(core::EntityId bot, float fov, const core::Vector3& aimTarget) const = 0;
    /// Whether the body is turned to what the bot aims at, and nothing stands in the way of a shot.
    virtual bool IsTargetInAimingCone(core::EntityId bot) const = 0;
    /// The whole correction at once, off by so many degrees.
    virtual void SetAimToTarget(core::EntityId bot, const core::Vector3& aimTarget, float aimErrorAngle) = 0;
    /// One frame's correction of the aim, which the rotation of the body then follows.
    virtual void Update(core::EntityId bot) = 0;
};

} // namespace bots
