#pragma once

#include "core/text/Format.h"
#include "inventory/Instances.h"

namespace players {
class IPlayerBusSubscriber;
}

namespace weapons {

/// Sent when a player draws a weapon, even the same one as before, and when the player's weapon is removed.
struct WeaponChangedSignal {
    using Subscriber = players::IPlayerBusSubscriber;

    core::EntityId PlayerId;
    std::shared_ptr<inventory::WeaponInstance> Weapon;         // null if the hands are empty now
    std::shared_ptr<inventory::WeaponInstance> PreviousWeapon; // null if the player had no weapon before

    bool IsThrowingWeapon() const { return !Weapon; }

    std::string ToText() const {
        std::string text = core::Format("WeaponChangedSignal playerId:{0}", PlayerId);
        if (Weapon) {
            text += core::Format(", weaponId:{0}", Weapon->TargetInstanceId);
        }
        if (PreviousWeapon) {
            text += core::Format(", previousWeapon:{0}", PreviousWeapon->TargetInstanceId);
        }
        return text;
    }
};

struct WeaponAimingSignal {
    using Subscriber = players::IPlayerBusSubscriber;

    core::EntityId PlayerId;
    bool IsAiming = false;
};

/// Sent once for each shot, after all of its bullets, and once for each melee attack.
struct WeaponAttackSignal {
    using Subscriber = players::IPlayerBusSubscriber;

    core::EntityId PlayerId;
    inventory::ItemInstanceId WeaponId;
    inventory::EWeaponType WeaponType = inventory::EWeaponType::Empty;
    bool IsMeleeAttack = false;
};

/// The base of signals about the weapon in hand.
struct ArmsSignal {
    using Subscriber = players::IPlayerBusSubscriber;

    core::EntityId PlayerId;
    std::shared_ptr<inventory::WeaponInstance> Weapon;
};
struct WeaponStartAttackSignal : ArmsSignal {};
struct WeaponReloadingSignal : ArmsSignal {};
struct WeaponReloadedSignal : ArmsSignal {}; // also sent when a reload is cancelled
struct WeaponSheathedSignal : ArmsSignal {};

/// Reports whether the local player could hit an enemy with the butt of the gun in hand.
struct QuickAttackSignal {
    using Subscriber = players::IPlayerBusSubscriber;

    bool CanHit = false;
};

class IWeaponChangedListener {
public:
    virtual ~IWeaponChangedListener() = default;
    virtual void OnWeaponChanged(const WeaponChangedSignal& signal) = 0;
};

class IWeaponAimingListener {
public:
    virtual ~IWeaponAimingListener() = default;
    virtual void OnWeaponAiming(const WeaponAimingSignal& signal) = 0;
};

class IWeaponAttackListener {
public:
    virtual ~IWeaponAttackListener() = default;
    virtual void OnWeaponAttack(const WeaponAttackSignal& signal) = 0;
};

class IWeaponStartAttackListener {
public:
    virtual ~IWeaponStartAttackListener() = default;
    virtual void OnWeaponStartAttack(const WeaponStartAttackSignal& signal) = 0;
};

class IWeaponReloadingListener {
public:
    virtual ~IWeaponReloadingListener() = default;
    virtual void OnWeaponReloading(const WeaponReloadingSignal& signal) = 0;
};

class IWeaponReloadedListener {
public:
    virtual ~IWeaponReloadedListener() = default;
    virtual void OnWeaponReloaded(const WeaponReloadedSignal& signal) = 0;
};

class IWeaponSheathedListener {
public:
    virtual ~IWeaponSheathedListener() = default;
    virtual void OnWeaponSheathed(const WeaponSheathedSignal& signal) = 0;
};

class IQuickAttackListener {
public:
    virtual ~IQuickAttackListener() = default;
    virtual void OnQuickAttackStateChanged(const QuickAttackSignal& signal) = 0;
};

} // namespace weapons
