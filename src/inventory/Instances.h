#pragma once

#include "inventory/Items.h"
#include "players/damage/DamageFilter.h"

#include <limits>
#include <memory>
#include <optional>

namespace inventory {

/// How well a weapon shoots where it points.
struct WeaponAccuracy {
    float StandingAccuracy = 0;
    float RunAccuracy = 0;
    float TransitionToStandingTime = 1; // seconds
    float TransitionToRunTime = 1;
    float Recoil = 0.2f;
    float RecoilTime = 0.5f;
    float Stabilization = 0.4f;
};

/// The zones around a target, in degrees, in which the aim is helped.
struct WeaponAimingAssist {
    bool BulletMagnetism = false;
    float RedZone = 0;
    float RedZoneSlowdown = 0;
    float YellowZone = 0;
    float YellowZoneSlowdown = 0;
    float YellowAttractionPower = 0;
    float GreenZone = 0;
    float GreenAttractionPower = 0;
};

/// How long the screen lights up, in seconds.
struct ScreenHighlight {
    float ShotTime = 0.1f;
    float HitTime = 0;
};

/// One weapon a player owns, with its present values.
struct WeaponInstance : WeaponStats {
    inventory::ItemId ItemId;
    ItemInstanceId TargetInstanceId;
    float BaseDistance = 0; // without what changes the character
    int32_t UpgradeLevel = 0;
    float QuickAttackPause = 0; // seconds
    int32_t MagazineAmount = 0;
    int32_t MagazineStorage = 0; // spare rounds
    int32_t MagazineMax = 0;
    int32_t BaseMagazineMax = 0; // without what changes the character
    AmmunitionItem AmmoItem;
    WeaponAccuracy Accuracy;
    WeaponAimingAssist AimingAssist;
    inventory::ScreenHighlight ScreenHighlight;
    std::optional<ESwingKind> AnimationAttackType; // of the swing that goes on
    inventory::ItemId ExplosiveItemId;             // null when its projectiles carry none
    bool IsSupportTargetCapturing = false;
    float BulletLifeTime = std::numeric_limits<float>::infinity(); // seconds
    float PlayerSpeedMultiplier = 1;
    EWeaponFlags Flags = EWeaponFlags::None;
    float QuickAttackAreaMin = 0; // metres
    float QuickAttackAreaMax = 2;
    std::vector<AttachmentId> Attachments; // besides the default ones

    float PauseAfterFire() const { return 60 / FireRate; } // seconds
    /// A blow with the butt of the gun.
    bool InQuickAttack() const { return Projectile == EWeaponProjectile::ButtGun; }
    std::string ToText() const { return TargetInstanceId.ToText(); }
};

// Functions that take null for no weapon.

/// A blade never runs out.
bool HasAmmoInMagazine(const WeaponInstance* weapon);
void PopAmmo(WeaponInstance* weapon);
EDamageType GetDamageType(const WeaponInstance* weapon);
bool IsFists(const WeaponInstance* weapon);
bool IsMeleeOrFists(const WeaponInstance* weapon);

/// What an explosive does. All explosions of one item share it.
struct ExplosiveInstance {
    ItemInstanceId TargetInstanceId;
    float Radius = 0;
    float Damage = 0;
    EDamageType DamageType = EDamageType::Explosive;
    players::EDamageFilter DamageFilter = players::EDamageFilter::None;
    float HitImpulse = 0;
    std::shared_ptr<inventory::WeaponInstance> WeaponInstance; // whose shot explodes, set for each explosion
};

/// The weapons in the cells of all players and their butt guns. Who holds on to a weapon keeps it alive beyond that.
class IWeaponInstancesDatabase {
public:
    virtual ~IWeaponInstancesDatabase() = default;
    /// Keeps a weapon under its instance id, in the place of what was there.
    virtual void Add(std::shared_ptr<WeaponInstance> weapon) = 0;
    virtual void Remove(const ItemInstanceId& id) = 0;
    /// The weapon; null when there is none.
    virtual std::shared_ptr<WeaponInstance> TryGet(const ItemInstanceId& id) const = 0;
    /// An absent weapon is an error.
    virtual std::shared_ptr<WeaponInstance> Get(const ItemInstanceId& id) const = 0;
    bool Has(const ItemInstanceId& id) const { return TryGet(id) != nullptr; }
};

/// There is one instance of every explosive item from the start.
class IExplosiveInstanceDatabase {
public:
    virtual ~IExplosiveInstanceDatabase() = default;
    virtual void Add(std::shared_ptr<ExplosiveInstance> explosive) = 0;
    virtual void Remove(const ItemInstanceId& id) = 0;
    // An absent explosive is an error.
    virtual ItemInstanceId GetInstanceId(const ItemId& itemId) const = 0;
    virtual std::shared_ptr<ExplosiveInstance> Get(const ItemInstanceId& id) const = 0;
    std::shared_ptr<ExplosiveInstance> Get(const ItemId& itemId) const { return Get(GetInstanceId(itemId)); }
};

/// Makes what an item is in play, and ends it.
class IItemsFactory {
public:
    virtual ~IItemsFactory() = default;
    virtual ItemInstanceId Create(const ItemId& itemId) = 0;
    /// Makes an item with a number that is given already.
    virtual void Create(const ItemInstanceId& id) = 0;
    virtual void Destroy(const ItemInstanceId& id) = 0;
};

} // namespace inventory
