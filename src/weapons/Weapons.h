#pragma once

#include "core/entities/EntityIdDatabase.h"
#include "core/math/Vectors.h"
#include "inventory/Instances.h"

namespace weapons {

/// Component: what a player holds.
struct Weapon {
    std::shared_ptr<inventory::WeaponInstance> WeaponInstance; // null for empty hands and fists
};

using IWeaponDatabase = core::IEntityIdDatabase<Weapon>;

/// Component: the aim assist of a player.
struct AimingZones {
    bool IsAimingAssistActive = false;
};

enum class EWeaponRequest { Current, Other };
BOOST_DESCRIBE_ENUM(EWeaponRequest, Current, Other)

enum class EWeaponFireMode { Auto, Manual };
BOOST_DESCRIBE_ENUM(EWeaponFireMode, Auto, Manual)

class IPlayerWeaponHelper {
public:
    virtual ~IPlayerWeaponHelper() = default;
    /// Null when the player has no such weapon.
    virtual std::shared_ptr<inventory::WeaponInstance> GetWeapon(core::EntityId playerId, EWeaponRequest request,
                                                                 bool weaponInInventory) const = 0;
    virtual int32_t GetTotalAmmoInInventory(core::EntityId playerId, EWeaponRequest request,
                                            bool weaponInInventory) const = 0;
    /// Whether any rounds were added to the player's storage.
    virtual bool TryAddAmmoInStorage(core::EntityId playerId, inventory::WeaponInstance& weapon, int32_t amount,
                                     int32_t& ammoAdded, bool isUniversal) = 0;
};

// The player's hands.

class IPlayerArmsHelper {
public:
    virtual ~IPlayerArmsHelper() = default;
    virtual void Attack(core::EntityId playerId, bool isForced) = 0;
    virtual void ChangeAiming(core::EntityId playerId) = 0;
    virtual void StartReload(core::EntityId playerId) = 0;
    virtual void QuickAttack(core::EntityId playerId) = 0;
    virtual void TryToSelectNextWeapon(core::EntityId playerId) = 0;
};

class IFireModeController {
public:
    virtual ~IFireModeController() = default;
    virtual void FirePress(core::EntityId playerId) = 0;
    virtual void SetFireMode(core::EntityId playerId, EWeaponFireMode fireMode) = 0;
};

class IConsumableController {
public:
    virtual ~IConsumableController() = default;
    virtual void UseConsumable(core::EntityId playerId) = 0;
};

class IAimingAssistController {
public:
    virtual ~IAimingAssistController() = default;
    virtual bool IsActive(core::EntityId playerId) const = 0;
    virtual core::Vector2 CorrectLook(core::EntityId playerId, core::Vector2 look) const = 0;
};

} // namespace weapons
