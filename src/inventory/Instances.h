#pragma once

#include "inventory/ItemIds.h"
#include "inventory/ItemKinds.h"
#include "players/damage/DamageFilter.h"

#include <memory>

namespace inventory {

/// One weapon a player owns, with its present values.
struct WeaponInstance {
    inventory::ItemId ItemId;
    ItemInstanceId TargetInstanceId;
    EWeaponType Type = EWeaponType::Empty;
    EWeaponProjectile Projectile = EWeaponProjectile::Bullet;
    EDamageType DamageType = EDamageType::Ballistic;
    float Distance = 0; // metres
    float BaseDistance = 0;
    float Damage = 0;
    float CriticalDamage = 0;
    int32_t UpgradeLevel = 0;
    int32_t MagazineAmount = 0;
    int32_t MagazineMax = 0;
    int32_t BaseMagazineMax = 0;

    /// A blow with the butt of the gun.
    bool InQuickAttack() const { return Projectile == EWeaponProjectile::ButtGun; }
};

struct ExplosiveInstance {
    ItemInstanceId TargetInstanceId;
    float Radius = 0;
    float Damage = 0;
    EDamageType DamageType = EDamageType::Explosive;
    players::EDamageFilter DamageFilter = players::EDamageFilter::None;
    std::shared_ptr<inventory::WeaponInstance> WeaponInstance; // that carried it, if one did
};

} // namespace inventory
