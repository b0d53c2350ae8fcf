#include "weapons/ArmsInstaller.h"

#include "players/registry/PlayerFillers.h"
#include "players/registry/PlayerInfo.h"
#include "weapons/Recoil.h"
#include "weapons/WeaponSignalHandlers.h"
#include "weapons/aiming/PlayerAimingController.h"
#include "weapons/arms/AimingHelper.h"
#include "weapons/arms/ArmsContexts.h"
#include "weapons/arms/ArmsFsm.h"
#include "weapons/arms/ArmsStates.h"
#include "weapons/arms/PlayerArmsHelper.h"
#include "weapons/arms/PlayerWeaponHelper.h"
#include "weapons/arms/WeaponController.h"
#include "weapons/attacks/AttackController.h"
#include "weapons/attacks/FireModeController.h"
#include "weapons/attacks/RecoilController.h"
#include "weapons/auras/WeaponAuras.h"
#include "weapons/strategies/ReloadingStrategies.h"
#include "weapons/strategies/ShootingStrategies.h"

namespace weapons {

void RawArmsInstaller::InstallBindings() {
    core::Container& container = Container();
    container.Bind<core::AEntityIdDatabase<Weapon>>();
    container.Bind<core::AEntityIdDatabase<ArmsContext>>();
    container.Bind<WeaponFiller>();
    container.Bind<players::PlayerComponentFiller<Recoil>>();
    container.Bind<PlayerAimingController>();  // updated early, so that shots follow the view of the same frame
    container.Bind<FireModeController>();      // updated early, so that the fire button takes effect in the same frame
    container.Bind<PlayerArmsContextFiller>(); // after the other fillers, because it needs their components

    container.Bind<WeaponController>();
    container.Bind<PlayerWeaponHelper>();
    container.Bind<UniversalAmmunitionConverter>();
    container.Bind<WeaponMuzzleProvider>();

    container.Bind<ShootingStrategy>().OnlySelf();
    container.Bind<TargetCaptureShootingStrategy>().OnlySelf();
    container.Bind<MeleeAttackStrategy>().OnlySelf();
    container.Bind<ShootingStrategyDatabase>();
    container.Bind<ReloadingStateRifleStrategy>().OnlySelf();
    container.Bind<ReloadingStateShotgunStrategy>().OnlySelf();
    container.Bind<EmptyReloadingStateStrategy>().OnlySelf();
    container.Bind<ReloadingStateStrategyDatabase>();
    container.Bind<AttackController>();
    if (players::IsSimulated(container)) {
        container.Bind<MagazineController>();
    }
    container.Bind<DamageableHelper>();

    container.Bind<WeaponChangedSignalHandler>().Eager();
    container.Bind<WeaponAimingSignalHandler>().Eager();
    container.Bind<WeaponReloadingSignalHandler>().Eager();
    container.Bind<WeaponReloadedSignalHandler>().Eager();
    container.Bind<WeaponStartAttackSignalHandler>().Eager();
    container.Bind<FireModeChangedSignalHandler>().Eager();
    container.Bind<WeaponAttackSignalHandler>().Eager();
    container.Bind<WeaponSheathedSignalHandler>().Eager();
    container.Bind<ConsumableSignalHandler>().Eager();
    container.Bind<inventory::AbilityStateChangedSignalHandler>().Eager();

    container.Bind<AimingHelper>();
    container.Bind<PlayerArmsHelper>();
    container.Bind<PlayerArmsContextListener>();
    container.Bind<PlayerArmsAbilitiesHandler>();
    container.Bind<PlayerArmsConsumableHandler>();

    container.Bind<EmptyHandsState>();
    container.Bind<FistsState>();
    container.Bind<ArmedState>();
    container.Bind<AbilityState>();
    container.Bind<ConsumableState>();
    container.Bind<ReloadingState>();
    container.Bind<SheathingState>();
    container.Bind<UnsheathingState>();
    container.Bind<AttackState>();
    container.Bind<OutOfAmmoState>();
    container.Bind<ThrowingState>();
    container.Bind<ArmsFsm>().AndSelf();
    container.Bind<ArmsFsmManager>().AndSelf().Eager();
    container.Bind<WeaponAccuracySystem>().AndSelf();
    container.Bind<RecoilController>();

    container.Bind<WeaponSpeedAura>().AndSelf().Transient();
    container.Bind<WeaponAttachmentsAura>().AndSelf().Transient();
    container.Bind<WeaponAuraApplicator>();
    container.Bind<WeaponAttachmentsBuffsBuilder>();
}

} // namespace weapons
