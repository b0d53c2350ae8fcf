#pragma once

#include "core/ids/Ids.h"
#include "core/math/Vectors.h"
#include "core/runtime/Event.h"
#include "weapons/grenades/Trajectory.h"

namespace weapons {

enum class GrenadeState { None, CanBlow }; // None: in the hand; CanBlow: thrown and live
BOOST_DESCRIBE_ENUM(GrenadeState, None, CanBlow)

/// Component: a grenade, in the hand or thrown.
struct Grenade {
    core::EntityId OwnerId; // the player who throws it
    GrenadeState State = GrenadeState::None;
    float CurrentLifeTime = 0;   // seconds left on the fuse
    TrajectoryData Trajectory;   // follows the owner's aim until the grenade is thrown
    bool IsClearOfOwner = false; // if true, it also collides with its owner
};

/// Returns the position of a grenade in the hand of a player with this position and rotation.
core::Vector3 GetHandPosition(const core::Vector3& position, const core::Quaternion& rotation);

class IGrenadeSpawner {
public:
    virtual ~IGrenadeSpawner() = default;
    /// Creates a grenade from a physics template.
    virtual core::EntityId Spawn(core::EntityId playerId, const std::string& physicsTemplate, float lifeTime) = 0;
    virtual void Despawn(core::EntityId grenadeId) = 0;
};

class IGrenadeController {
public:
    virtual ~IGrenadeController() = default;
    virtual void PickUpInHand(core::EntityId grenadeId) = 0;
    /// Throws the grenade. The velocity is added to the initial velocity of its trajectory.
    virtual void Throw(core::EntityId grenadeId, const core::Vector3& velocity) = 0;
    virtual void Blow(core::EntityId grenadeId, const core::Vector3& normal) = 0;

    /// Raised when a grenade explodes, with the normal of the surface that it touched, or zero. The handler creates the
    /// explosion and despawns the grenade.
    core::Event<core::EntityId, const core::Vector3&> OnGrenadeBlow;
};

} // namespace weapons
