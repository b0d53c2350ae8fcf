#pragma once

#include "core/ids/Ids.h"
#include "core/math/Vectors.h"
#include "core/runtime/Event.h"
#include "inventory/Instances.h"
#include "physics/BodyLimb.h"
#include "physics/queries/IPhysAPI.h"

namespace weapons {

/// A bullet or melee attack that reached a hit box.
struct BulletHitData {
    core::EntityId DealerId;
    core::EntityId TargetId;
    std::shared_ptr<inventory::WeaponInstance> Weapon; // never null
    core::Vector3 Origin;
    core::Vector3 ContactPoint;
    physics::EBodyLimb Limb = physics::EBodyLimb::Body;

    float Distance() const { return Origin.distance(ContactPoint); }
};

/// An explosion that reached a player.
struct ExplosionContactData {
    core::EntityId DealerId;
    core::EntityId TargetId;
    std::shared_ptr<inventory::ExplosiveInstance> Explosive;
    core::Vector3 Origin;              // the epicentre
    core::Vector3 Destination;         // the middle of the target's body
    physics::RaycastHitResult HitInfo; // result of the raycast from Origin to Destination
    float Radius = 0;

    float Distance() const { return Origin.distance(Destination); }
};

class IBulletHitPublisher {
public:
    virtual ~IBulletHitPublisher() = default;
    core::Event<const BulletHitData&> OnBulletHit;
};

} // namespace weapons
