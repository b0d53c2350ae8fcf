#include "weapons/FlightInstaller.h"

#include "players/registry/PlayerInfo.h"
#include "weapons/WeaponSignalHandlers.h"
#include "weapons/aiming/AimingAssistController.h"
#include "weapons/aiming/AimingZonesController.h"
#include "weapons/aiming/PlayerVision.h"
#include "weapons/aiming/TargetCaptureController.h"
#include "weapons/aiming/TargetsInAim.h"
#include "weapons/aiming/TargetsInAimRayController.h"
#include "weapons/aiming/ThirdPersonSights.h"
#include "weapons/bullets/BulletLife.h"
#include "weapons/bullets/MeleeBulletSystem.h"
#include "weapons/bullets/SlowBulletSystem.h"
#include "weapons/explosions/ExplosionsController.h"

namespace weapons {

// The order matters: updatables and contact handlers run in the order of their bindings.
void RawFlightInstaller::InstallBindings() {
    core::Container& container = Container();
    container.Bind<VisionLineRayCast>();
    container.Bind<PlayerSquareVisionProvider>();
    container.Bind<PlayerTeamFilter>();
    container.Bind<WeaponAimingConeChecker>();
    container.Bind<TargetsInAimController>();
    container.Bind<TargetInAimChangedSignalHandler>().Eager();
    container.Bind<TargetsInAimRayController>();
    container.Bind<TargetCaptureController>(); // before TargetInAimChangedHandler, which needs its data
    container.Bind<TargetInAimChangedHandler>();
    container.Bind<TargetCaptureStatusChangedHandler>().OnlySelf().Eager();

    container.Bind<AimingZonesFiller>();
    container.Bind<AimingZonesController>();
    container.Bind<AimingAssistAbilityBlocker>();
    container.Bind<AimingAssistController>();
    container.Bind<ThirdPersonSights>();
    container.Bind<AimingAssistOnAimLookCorrection>();
    container.Bind<BulletMagnetismController>();

    container.Bind<core::AEntityIdDatabase<Bullet>>();
    container.Bind<BulletCreator>();
    container.Bind<BulletFactory>();
    container.Bind<BulletCreateObserver>().Eager();
    container.Bind<BulletLaunchObserver>().Eager();
    container.Bind<BulletDeathSignalHandler>().Eager();
    container.Bind<SlowBulletSystem>();
    container.Bind<MeleeBulletSystem>();
    container.Bind<BulletLifetimeSystem>(); // after the systems that move bullets
    container.Bind<BulletHitsCharacterContactHandler>();
    container.Bind<BulletDeathExplosionHandler>();

    container.Bind<ExplosionSignalBus>();
    container.Bind<ExplosionSignalHandler>().Eager();
    container.Bind<ExplosionsController>();
    container.Bind<ExplosionContactsEmitter>();
    if (players::IsSimulated(container)) {
        container.Bind<ExplosionHitHandler>();
    }
}

} // namespace weapons
