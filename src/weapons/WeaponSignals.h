#pragma once

#include "core/ids/Ids.h"
#include "inventory/Instances.h"

namespace players {
class IPlayerBusSubscriber;
}

namespace weapons {

/// A player's hands hold another weapon, or none.
struct WeaponChangedSignal {
    using Subscriber = players::IPlayerBusSubscriber;

    core::EntityId PlayerId;
    std::shared_ptr<inventory::WeaponInstance> Weapon; // null when the weapon was thrown
    std::shared_ptr<inventory::WeaponInstance> PreviousWeapon;
};

class IWeaponChangedListener {
public:
    virtual ~IWeaponChangedListener() = default;
    virtual void OnWeaponChanged(const WeaponChangedSignal& signal) = 0;
};

struct WeaponAimingSignal {
    using Subscriber = players::IPlayerBusSubscriber;

    core::EntityId PlayerId;
    bool IsAiming = false;
};

class IWeaponAimingListener {
public:
    virtual ~IWeaponAimingListener() = default;
    virtual void OnWeaponAiming(const WeaponAimingSignal& signal) = 0;
};

// Declared on the player bus; nothing fires them yet.
struct WeaponReloadingSignal;
struct WeaponReloadedSignal;
struct WeaponStartAttackSignal;
struct FireModeChangedSignal;
struct WeaponAttackSignal;
struct WeaponSheathedSignal;
struct BulletDeathSignal;
struct BulletCreateSignal;
struct BulletLaunchSignal;
struct PlayerCameraVisibilityChangedSignal;
struct TargetCaptureStatusChangedSignal;
struct TargetInAimChangedSignal;
struct QuickAttackSignal;
struct ConsumableStateChangedSignal;

} // namespace weapons
