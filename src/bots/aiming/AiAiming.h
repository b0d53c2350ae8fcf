#pragma once

#include "core/ids/Ids.h"
#include "core/math/Vectors.h"

namespace bots {

/// Component: a bot's aim. Angles are in degrees, times in seconds of game time.
struct AiAiming {
    core::Vector3 Target;                 // position of the target's feet
    core::Vector3 AimLookOffset;          // correction to the view direction, in degrees: x is the pitch, y the yaw
    float AimingFov = 0;                  // a target in a horizontal cone of this angle counts as aimed at
    float HitFov = 1;                     // degrees; within this angle, the aim needs no correction
    float AimingReaction = 1;             // seconds off target before the bot corrects its aim
    float AimingSpeed = 5;                // degrees per second when correcting the aim
    float AimingErrorUpdateFrequency = 5; // seconds until the aiming error changes
    float AimingErrorAngle = 7;
    float LastAimedTime = 0;
    float ErrorUpdateTime = 0;
    core::Quaternion AimErrorRotation = core::Quaternion::getIdentity();
    core::Vector3 DirectionToTarget; // the intended view direction, including errors
    bool DrawDebugInfo = false;      // whether the bot has aimed since the debug lines were last drawn
};

/// Moves bots' aim the way people do: with a delay, and slightly off target.
class IAiAimingSystem {
public:
    virtual ~IAiAimingSystem() = default;

    /// Whether the bot faces this target or is right next to it, and has a clear line of fire.
    virtual bool IsTargetInAimingCone(core::EntityId bot, float fov, const core::Vector3& aimTarget) const = 0;
    /// Whether the bot faces its own target or is right next to it, and has a clear line of fire.
    virtual bool IsTargetInAimingCone(core::EntityId bot) const = 0;
    /// Aims at the target immediately, but `aimErrorAngle` degrees off.
    virtual void SetAimToTarget(core::EntityId bot, const core::Vector3& aimTarget, float aimErrorAngle) = 0;
    /// Corrects the aim for one frame. The body then turns to follow it.
    virtual void Update(core::EntityId bot) = 0;
};

} // namespace bots
