#pragma once

#include "core/entities/EntityIdDatabase.h"
#include "core/math/Geometry.h"
#include "inventory/Instances.h"
#include "physics/PhysTransform.h"

namespace players {
class IPlayerBusSubscriber;
}

// Every pellet of a shot and every blow is a bullet: an entity of its own until it has hit or missed.

namespace weapons {

enum class EBulletLifeState { Alive, Diyng, Dead };
BOOST_DESCRIBE_ENUM(EBulletLifeState, Alive, Diyng, Dead)

enum class EBulletDeathReason { Contact, Distance, Timer };
BOOST_DESCRIBE_ENUM(EBulletDeathReason, Contact, Distance, Timer)

/// Where a bullet is, and where it goes next.
class IBulletMovingStrategy {
public:
    virtual ~IBulletMovingStrategy() = default;
    virtual const core::Vector3& Position() const = 0;
    virtual const core::Vector3& Direction() const = 0;
    virtual float Velocity() const = 0; // metres a second
    virtual void Move(float deltaTime) = 0;
};

struct Bullet;

/// What a bullet touched. A loan for the current call.
struct BulletContactData {
    const weapons::Bullet& Bullet;
    core::Vector3 RayOrigin; // where the bullet was launched, or the blow began
    core::Vector3 Point;
    std::shared_ptr<physics::PhysTransform> Transform; // what was hit
    core::EntityId DamageablePlayerId;                 // null for the level

    /// The way back to where the bullet came from, at full length.
    core::Vector3 Normal() const { return RayOrigin - Point; }
    const std::string& Tag() const { return Transform->Tag; }
    inventory::EWeaponAmmunition AmmoType() const;
};

/// Component: a bullet in flight, or a blow that is about to strike.
struct Bullet {
    core::EntityId OwnerId; // the player who shot or struck
    bool IsMeleeBullet = false;
    std::shared_ptr<inventory::WeaponInstance> WeaponInstance; // never null
    EBulletLifeState LifeState = EBulletLifeState::Alive;
    EBulletDeathReason DeathReason = EBulletDeathReason::Contact;
    std::unique_ptr<IBulletMovingStrategy> MovingStrategy; // null for blows, which don't fly
    core::Ray LaunchRay;
    std::vector<BulletContactData> Contacts; // of this frame
    float LifeTime = 0;                      // seconds flown; for a blow, those until it strikes
    float MaxDistance = 0;                   // metres
};

inline inventory::EWeaponAmmunition BulletContactData::AmmoType() const {
    return Bullet.WeaponInstance->AmmoItem.Type;
}

using IBulletDatabase = core::IEntityIdDatabase<Bullet>;

class IBulletFactory {
public:
    virtual ~IBulletFactory() = default;
    /// A bullet of that weapon, to be launched at once. A weapon whose projectiles can't be shot is an error.
    virtual std::pair<core::EntityId, Bullet&> Create(std::shared_ptr<inventory::WeaponInstance> weapon) = 0;
};

/// Takes part in making each bullet, as its view does.
class IBulletCreator {
public:
    virtual ~IBulletCreator() = default;
    virtual void Create(core::EntityId bulletId, const std::shared_ptr<inventory::WeaponInstance>& weapon) = 0;
};

/// Lets everything fly that is shot.
class ISlowBulletSystem {
public:
    virtual ~ISlowBulletSystem() = default;
    /// Draws two random numbers: for the range, then for the speed. A rocket homes in on its target, if it has one.
    virtual void LaunchBullet(core::EntityId bulletId, Bullet& bullet, core::EntityId playerId, const core::Ray& ray,
                              core::EntityId targetId = core::EntityId::Null) = 0;
};

/// Lets blows strike once the weapon has been swung for long enough.
class IMeleeBulletSystem {
public:
    virtual ~IMeleeBulletSystem() = default;
    /// The ray is the player's aim.
    virtual void LaunchBullet(Bullet& bullet, core::EntityId playerId, const core::Ray& ray) = 0;
    /// Breaks off the player's blow, if it has not struck yet.
    virtual void KillPlayerBullet(core::EntityId playerId) = 0;
};

class IBulletContactHandler {
public:
    virtual ~IBulletContactHandler() = default;
    /// Called with all that bullets touched in this frame; not called when they touched nothing.
    virtual void OnProcessContacts(const std::vector<BulletContactData>& contacts) = 0;
};

struct BulletCreateSignal {
    using Subscriber = players::IPlayerBusSubscriber;

    core::EntityId BulletId;
    weapons::Bullet& Bullet;
};

/// A bullet was launched; not told of blows.
struct BulletLaunchSignal {
    using Subscriber = players::IPlayerBusSubscriber;

    core::EntityId BulletId;
    core::EntityId OwnerId;
    core::Vector3 From;
    core::Vector3 Direction;
};

/// A bullet has ended. Only told for weapons with the flag of the same name.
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
