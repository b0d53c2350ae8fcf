#pragma once

#include "core/entities/EntityIdDatabase.h"
#include "core/math/Geometry.h"
#include "inventory/Instances.h"
#include "physics/PhysTransform.h"

namespace players {
class IPlayerBusSubscriber;
}

// Every pellet of a shot and every melee attack is a bullet: an entity that exists until it has hit or missed.

namespace weapons {

enum class EBulletLifeState { Alive, Diyng, Dead };
BOOST_DESCRIBE_ENUM(EBulletLifeState, Alive, Diyng, Dead)

enum class EBulletDeathReason { Contact, Distance, Timer };
BOOST_DESCRIBE_ENUM(EBulletDeathReason, Contact, Distance, Timer)

/// The movement of a bullet.
class IBulletMovingStrategy {
public:
    virtual ~IBulletMovingStrategy() = default;
    virtual const core::Vector3& Position() const = 0;
    virtual const core::Vector3& Direction() const = 0;
    virtual float Velocity() const = 0; // metres per second
    virtual void Move(float deltaTime) = 0;
};

struct Bullet;

/// An object that a bullet touched. Don't keep it: it refers to the bullet, which is removed soon afterwards.
struct BulletContactData {
    const weapons::Bullet& Bullet;
    core::Vector3 RayOrigin; // where the bullet or the melee attack started
    core::Vector3 Point;
    std::shared_ptr<physics::PhysTransform> Transform; // the object that was hit
    core::EntityId DamageablePlayerId; // the player who was hit; if it wasn't a player, the object's entity or null

    /// Returns the vector from the point of contact back to RayOrigin. It isn't normalised.
    core::Vector3 Normal() const { return RayOrigin - Point; }
    const std::string& Tag() const { return Transform->Tag; }
    inventory::EWeaponAmmunition AmmoType() const;
};

/// Component: a bullet in flight, or a melee attack that hasn't landed yet.
struct Bullet {
    core::EntityId OwnerId; // the player who attacked
    bool IsMeleeBullet = false;
    std::shared_ptr<inventory::WeaponInstance> WeaponInstance; // never null
    EBulletLifeState LifeState = EBulletLifeState::Alive;
    EBulletDeathReason DeathReason = EBulletDeathReason::Contact;
    std::unique_ptr<IBulletMovingStrategy> MovingStrategy; // null for melee attacks
    core::Ray LaunchRay;
    std::vector<BulletContactData> Contacts; // in this frame
    float LifeTime = 0;                      // seconds in flight; for melee attacks, seconds until they land
    float MaxDistance = 0;                   // metres
};

inline inventory::EWeaponAmmunition BulletContactData::AmmoType() const {
    return Bullet.WeaponInstance->AmmoItem.Type;
}

using IBulletDatabase = core::IEntityIdDatabase<Bullet>;

class IBulletFactory {
public:
    virtual ~IBulletFactory() = default;
    /// Creates a bullet for this weapon. The caller must launch it at once. Throws if the weapon's projectile type
    /// isn't supported.
    virtual std::pair<core::EntityId, Bullet&> Create(std::shared_ptr<inventory::WeaponInstance> weapon) = 0;
};

/// Takes part in the creation of each bullet, e.g. by adding its view.
class IBulletCreator {
public:
    virtual ~IBulletCreator() = default;
    virtual void Create(core::EntityId bulletId, const std::shared_ptr<inventory::WeaponInstance>& weapon) = 0;
};

/// Moves bullets and rockets.
class ISlowBulletSystem {
public:
    virtual ~ISlowBulletSystem() = default;
    /// Launches a bullet. Uses two random numbers: one for its maximum distance, then one for its speed. Rockets home
    /// in on their target if they have one.
    virtual void LaunchBullet(core::EntityId bulletId, Bullet& bullet, core::EntityId playerId, const core::Ray& ray,
                              core::EntityId targetId = core::EntityId::Null) = 0;
};

/// Lands melee attacks once the weapon has been swung for long enough.
class IMeleeBulletSystem {
public:
    virtual ~IMeleeBulletSystem() = default;
    /// `ray` is the player's aim.
    virtual void LaunchBullet(Bullet& bullet, core::EntityId playerId, const core::Ray& ray) = 0;
    /// Cancels the player's melee attack if it hasn't landed yet.
    virtual void KillPlayerBullet(core::EntityId playerId) = 0;
};

class IBulletContactHandler {
public:
    virtual ~IBulletContactHandler() = default;
    /// Called with all contacts of a frame; not called if there are none.
    virtual void OnProcessContacts(const std::vector<BulletContactData>& contacts) = 0;
};

struct BulletCreateSignal {
    using Subscriber = players::IPlayerBusSubscriber;

    core::EntityId BulletId;
    weapons::Bullet& Bullet;
};

/// Sent when a bullet is launched, but not for melee attacks.
struct BulletLaunchSignal {
    using Subscriber = players::IPlayerBusSubscriber;

    core::EntityId BulletId;
    core::EntityId OwnerId;
    core::Vector3 From;
    core::Vector3 Direction;
};

/// Sent when a bullet ends, but only for weapons with the flag EWeaponFlags::BulletDeathSignal.
struct BulletDeathSignal {
    using Subscriber = players::IPlayerBusSubscriber;

    core::EntityId OwnerId;
    std::shared_ptr<inventory::WeaponInstance> Weapon;
    core::Vector3 Position;
    core::Vector3 Direction;
    EBulletDeathReason Reason = EBulletDeathReason::Contact;
};

class IBulletCreateListener {
public:
    virtual ~IBulletCreateListener() = default;
    virtual void OnBulletCreate(const BulletCreateSignal& signal) = 0;
};

class IBulletLaunchListener {
public:
    virtual ~IBulletLaunchListener() = default;
    virtual void OnBulletLaunch(const BulletLaunchSignal& signal) = 0;
};

class IBulletDeathListener {
public:
    virtual ~IBulletDeathListener() = default;
    virtual void OnBulletDeath(const BulletDeathSignal& signal) = 0;
};

} // namespace weapons
