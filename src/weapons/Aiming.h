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

// Where players aim, and who is there. Each frame the aim of every body is written to its `Aim` and `LookAt`.

namespace weapons {

struct AimRay {
    core::Ray Ray;        // along which shots leave
    core::Vector3 LookAt; // the point aimed at
};

class IPlayerAimingController {
public:
    virtual ~IPlayerAimingController() = default;
    /// The line along which the player looks, from the eye.
    virtual core::Ray GetCameraLookRay(core::EntityId playerId, const players::Body& body) const = 0;
    /// Whether the muzzle has got behind what the eye sees.
    virtual bool IsMuzzleInCollider(core::EntityId playerId, const players::Body& body) const = 0;
    virtual AimRay GetAimRayAndLookAtPoint(core::EntityId playerId, const players::Body& body) const = 0;
    /// Has the player aim along that look in the next frame, whatever its own has become by then.
    virtual void AimAlong(core::EntityId playerId, core::Vector2 look) = 0;
};

class IWeaponAimingConeChecker {
public:
    virtual ~IWeaponAimingConeChecker() = default;
    /// Whether the player's weapon would hit who stands at that position, as far as it strays at present.
    virtual bool IsInAimingCone(core::EntityId playerId, const core::Vector3& targetPosition,
                                bool checkObstructions) const = 0;
};

/// Component: who is in the aiming cone of a player whose weapon can lock on.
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

/// Hears ten times a second who stands under the aim of each human player.
class IDamageableRaycastListener {
public:
    virtual ~IDamageableRaycastListener() = default;
    /// Friend or enemy.
    virtual void OnDamageableUnderRay(core::EntityId playerId, core::EntityId damageableId, float distance) = 0;
    /// Called when nobody is under the aim any more. Not called when somebody else is.
    virtual void OnDamageableExitRay(core::EntityId playerId, core::EntityId damageableId) = 0;
};

} // namespace weapons
