#pragma once

#include "core/signals/SignalHandler.h"
#include "weapons/Aiming.h"
#include "weapons/Bullets.h"
#include "weapons/Consumables.h"
#include "weapons/Explosions.h"
#include "weapons/FireModes.h"
#include "weapons/TargetCapture.h"
#include "weapons/Vision.h"
#include "weapons/WeaponSignals.h"

// Each handler passes its signal to all bound listeners, in binding order.

namespace weapons {

using WeaponChangedSignalHandler = core::SignalHandler<WeaponChangedSignal, &IWeaponChangedListener::OnWeaponChanged>;
using WeaponAimingSignalHandler = core::SignalHandler<WeaponAimingSignal, &IWeaponAimingListener::OnWeaponAiming>;
using WeaponAttackSignalHandler = core::SignalHandler<WeaponAttackSignal, &IWeaponAttackListener::OnWeaponAttack>;
using WeaponStartAttackSignalHandler =
    core::SignalHandler<WeaponStartAttackSignal, &IWeaponStartAttackListener::OnWeaponStartAttack>;
using WeaponReloadingSignalHandler =
    core::SignalHandler<WeaponReloadingSignal, &IWeaponReloadingListener::OnWeaponReloading>;
using WeaponReloadedSignalHandler =
    core::SignalHandler<WeaponReloadedSignal, &IWeaponReloadedListener::OnWeaponReloaded>;
using WeaponSheathedSignalHandler =
    core::SignalHandler<WeaponSheathedSignal, &IWeaponSheathedListener::OnWeaponSheathed>;
using FireModeChangedSignalHandler =
    core::SignalHandler<FireModeChangedSignal, &IFireModeChangedListener::OnFireModeChanged>;
using ConsumableSignalHandler =
    core::SignalHandler<ConsumableStateChangedSignal, &IConsumableStateChangeListener::OnConsumableStateChange>;

using BulletCreateObserver = core::SignalHandler<BulletCreateSignal, &IBulletCreateListener::OnBulletCreate>;
using BulletLaunchObserver = core::SignalHandler<BulletLaunchSignal, &IBulletLaunchListener::OnBulletLaunch>;
using BulletDeathSignalHandler = core::SignalHandler<BulletDeathSignal, &IBulletDeathListener::OnBulletDeath>;
using ExplosionSignalHandler = core::SignalHandler<ExplosionSignal, &IExplosionListener::OnExplosion>;
using TargetCaptureStatusChangedHandler =
    core::SignalHandler<TargetCaptureStatusChangedSignal,
                        &ITargetCaptureStatusChangedListener::OnTargetCaptureStatusChanged>;
using TargetInAimChangedSignalHandler =
    core::SignalHandler<TargetInAimChangedSignal, &ITargetInAimChangedSignalListener::OnTargetInAimChanged>;

} // namespace weapons
