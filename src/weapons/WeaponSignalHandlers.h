#pragma once

#include "core/signals/SignalHandler.h"
#include "weapons/Consumables.h"
#include "weapons/FireModes.h"
#include "weapons/WeaponSignals.h"

// Each hands its signal to every bound listener, in binding order.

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

} // namespace weapons
