#pragma once

#include "inventory/Items.h"
#include "players/damage/DamageFilter.h"

#include <limits>
#include <memory>
#include <optional>

namespace inventory {

/// The spread and recoil of a weapon.
struct WeaponAccuracy {
    float StandingAccuracy = 0;
    float RunAccuracy = 0;
    float TransitionToStandingTime = 1; // seconds
    float TransitionToRunTime = 1;
    float Recoil = 0.2f;
    float RecoilTime = 0.5f;
    float Stabilization = 0.4f;
};

/// The zones around the crosshair in which the aiming assist takes effect. RedZone is a fraction of 50 degrees; the
/// other zones are fractions of the red one.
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

/// How long the screen is highlighted after a shot or a hit, in seconds.
struct ScreenHighlight {
    float ShotTime = 0.1f;
    float HitTime = 0;
};

/// A weapon owned by a player, with its current values.
struct WeaponInstance : WeaponStats {
    inventory::ItemId ItemId;
    ItemInstanceId TargetInstanceId;
    float BaseDistance = 0; // without the character's buffs
    int32_t UpgradeLevel = 0;
    float QuickAttackPause = 0; // seconds
    int32_t MagazineAmount = 0;
    int32_t MagazineStorage = 0; // rounds in reserve
    int32_t MagazineMax = 0;
    int32_t BaseMagazineMax = 0; // without the character's buffs
    AmmunitionItem AmmoItem;
    WeaponAccuracy Accuracy;
    WeaponAimingAssist AimingAssist;
    inventory::ScreenHighlight ScreenHighlight;
    std::optional<ESwingKind> AnimationAttackType; // the swing of the latest melee attack
    inventory::ItemId ExplosiveItemId;             // null if its projectiles don't explode
    bool IsSupportTargetCapturing = false;
    float BulletLifeTime = std::numeric_limits<float>::infinity(); // seconds
    float PlayerSpeedMultiplier = 1;
    EWeaponFlags Flags = EWeaponFlags::None;
    float QuickAttackAreaMin = 0; // metres; bots make quick attacks at distances from this to QuickAttackAreaMax
    float QuickAttackAreaMax = 2;
    std::vector<AttachmentId> Attachments; // without the default ones

    float PauseAfterFire() const { return 60 / FireRate; } // seconds
    /// Whether this is the butt of a gun, which is used for quick attacks.
    bool InQuickAttack() const { return Projectile == EWeaponProjectile::ButtGun; }
    std::string ToText() const { return TargetInstanceId.ToText(); }
};

// These functions accept null, which means no weapon.

/// Always true for melee weapons.
bool HasAmmoInMagazine(const WeaponInstance* weapon);
void PopAmmo(WeaponInstance* weapon);
EDamageType GetDamageType(const WeaponInstance* weapon);
bool IsFists(const WeaponInstance* weapon);
bool IsMeleeOrFists(const WeaponInstance* weapon);

/// An explosive in play. All explosions of the same item share one instance.
struct ExplosiveInstance {
    ItemInstanceId TargetInstanceId;
    float Radius = 0;
    float Damage = 0;
    EDamageType DamageType = EDamageType::Explosive;
    players::EDamageFilter DamageFilter = players::EDamageFilter::None;
    float HitImpulse = 0;
    std::shared_ptr<inventory::WeaponInstance> WeaponInstance; // the weapon that fired it, set for each explosion
};

/// Stores the weapons in all players' inventories, including the "butt guns" for hitting with the butt of a gun. Shared
/// ownership can keep a weapon alive after it has been removed.
class IWeaponInstancesDatabase {
public:
    virtual ~IWeaponInstancesDatabase() = default;
    /// Stores a weapon under its instance id, and replaces the previous one.
    virtual void Add(std::shared_ptr<WeaponInstance> weapon) = 0;
    virtual void Remove(const ItemInstanceId& id) = 0;
    /// Returns the weapon, or null if there is none.
    virtual std::shared_ptr<WeaponInstance> TryGet(const ItemInstanceId& id) const = 0;
    /// Returns the weapon; throws if there is none.
    virtual std::shared_ptr<WeaponInstance> Get(const ItemInstanceId& id) const = 0;
    bool Has(const ItemInstanceId& id) const { return TryGet(id) != nullptr; }
};

/// Stores the explosives in play. Every explosive item has one instance from the start of the match.
class IExplosiveInstanceDatabase {
public:
    virtual ~IExplosiveInstanceDatabase() = default;
    virtual void Add(std::shared_ptr<ExplosiveInstance> explosive) = 0;
    virtual void Remove(const ItemInstanceId& id) = 0;
    // These functions throw if there is no such explosive.
    virtual ItemInstanceId GetInstanceId(const ItemId& itemId) const = 0;
    virtual std::shared_ptr<ExplosiveInstance> Get(const ItemInstanceId& id) const = 0;
    std::shared_ptr<ExplosiveInstance> Get(const ItemId& itemId) const { return Get(GetInstanceId(itemId)); }
};

/// Creates and destroys the instances of items in play.
class IItemsFactory {
public:
    virtual ~IItemsFactory() = default;
    virtual ItemInstanceId Create(const ItemId& itemId) = 0;
    /// Creates an item with an existing instance id.
    virtual void Create(const ItemInstanceId& id) = 0;
    virtual void Destroy(const ItemInstanceId& id) = 0;
};

} // namespace inventory
