#pragma once

#include "core/collections/Dictionary.h"
#include "core/ids/Ids.h"
#include "core/math/Geometry.h"
#include "core/math/Vectors.h"

#include <vector>

namespace players {
struct Body;
class IPlayerBusSubscriber;
} // namespace players

// Players' aim, and the targets in their sights. Every body's `Aim` and `LookAt` are updated each frame.

namespace weapons {

struct AimRay {
    core::Ray Ray;        // origin and direction of shots
    core::Vector3 LookAt; // a point on the line of sight, usually the one aimed at
};

class IPlayerAimingController {
public:
    virtual ~IPlayerAimingController() = default;
    /// Returns the player's line of sight, starting at the eyes.
    virtual core::Ray GetCameraLookRay(core::EntityId playerId, const players::Body& body) const = 0;
    /// Whether the muzzle is past the point that the player looks at, e.g. inside a wall.
    virtual bool IsMuzzleInCollider(core::EntityId playerId, const players::Body& body) const = 0;
    virtual AimRay GetAimRayAndLookAtPoint(core::EntityId playerId, const players::Body& body) const = 0;
    /// Makes the player aim along this ray in the next frame, even if they have moved or turned by then. Unless it
    /// starts where the player can shoot from, only the point that it hits counts.
    virtual void AimAlong(core::EntityId playerId, const core::Ray& ray) = 0;
};

class IThirdPersonSights {
public:
    virtual ~IThirdPersonSights() = default;
    /// Sets the player's ViewOffset. Turns the player if the view moves to their eyes or away from them, so that the
    /// crosshair stays on its target.
    virtual void SetViewOffset(core::EntityId playerId, core::Vector2 offset) = 0;
};

class IWeaponAimingConeChecker {
public:
    virtual ~IWeaponAimingConeChecker() = default;
    /// Whether the player's weapon could hit a target at this position, given its current spread.
    virtual bool IsInAimingCone(core::EntityId playerId, const core::Vector3& targetPosition,
                                bool checkObstructions) const = 0;
};

/// Component: whether each other player is in the aiming cone of a player's weapon. Only updated for weapons that can
/// lock on.
struct TargetsInAimData {
    core::Dictionary<core::EntityId, bool> TargetsVisibility;
};

class ITargetsInAimController {
public:
    virtual ~ITargetsInAimController() = default;
    virtual std::vector<core::EntityId> GetTargetsInAim(core::EntityId playerId) const = 0;
};

struct TargetInAimChangedSignal {
    using Subscriber = players::IPlayerBusSubscriber;

    core::EntityId PlayerId;
    core::EntityId TargetId;
    bool InAim = false;
};

class ITargetInAimChangedSignalListener {
public:
    virtual ~ITargetInAimChangedSignalListener() = default;
    virtual void OnTargetInAimChanged(const TargetInAimChangedSignal& signal) = 0;
};

/// Notified about the player under each person's crosshair, which is checked ten times a second.
class IDamageableRaycastListener {
public:
    virtual ~IDamageableRaycastListener() = default;
    /// Called repeatedly while another player, friend or enemy, is under the crosshair.
    virtual void OnDamageableUnderRay(core::EntityId playerId, core::EntityId damageableId, float distance) = 0;
    /// Called when the crosshair is no longer on a player, but not when the aim moves on to another player.
    virtual void OnDamageableExitRay(core::EntityId playerId, core::EntityId damageableId) = 0;
};

} // namespace weapons
