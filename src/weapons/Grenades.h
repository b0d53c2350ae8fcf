#pragma once

#include "core/ids/Ids.h"
#include "core/math/Vectors.h"
#include "core/runtime/Event.h"
#include "weapons/grenades/Trajectory.h"

namespace weapons {

enum class GrenadeState { None, CanBlow }; // held; thrown and live
BOOST_DESCRIBE_ENUM(GrenadeState, None, CanBlow)

/// Component: the entity is a grenade.
struct Grenade {
    core::EntityId OwnerId; // who throws it
    GrenadeState State = GrenadeState::None;
    float CurrentLifeTime = 0;   // seconds of fuse left
    TrajectoryData Trajectory;   // of the throw; follows the owner's aim until then
    bool IsClearOfOwner = false; // from then on it can hit who threw it
};

/// Where the hand of a player at that place holds a grenade.
core::Vector3 PlaceInHand(const core::Vector3& position, const core::Quaternion& rotation);

class IGrenadeSpawner {
public:
    virtual ~IGrenadeSpawner() = default;
    /// Makes a grenade from a physics template.
    virtual core::EntityId Spawn(core::EntityId playerId, const std::string& physicsTemplate, float lifeTime) = 0;
    virtual void Despawn(core::EntityId grenadeId) = 0;
};

class IGrenadeController {
public:
    virtual ~IGrenadeController() = default;
    virtual void PickUpInHand(core::EntityId grenadeId) = 0;
    /// The velocity is added to that of the trajectory.
    virtual void Throw(core::EntityId grenadeId, const core::Vector3& velocity) = 0;
    virtual void Blow(core::EntityId grenadeId, const core::Vector3& normal) = 0;

    /// A grenade goes off: who hears it makes the explosion and despawns the grenade. With the normal of what was
    /// touched, or zero.
    core::Event<core::EntityId, const core::Vector3&> OnGrenadeBlow;
};

} // namespace weapons
