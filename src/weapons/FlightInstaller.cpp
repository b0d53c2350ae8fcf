#include "weapons/FlightInstaller.h"

#include "core/time/NetworkHelper.h"
#include "weapons/WeaponSignalHandlers.h"
#include "weapons/aiming/PlayerAimingController.h"
#include "weapons/aiming/PlayerVision.h"
#include "weapons/aiming/TargetsInAim.h"
#include "weapons/aiming/TargetsInAimRayController.h"
#include "weapons/bullets/BulletLife.h"
#include "weapons/bullets/MeleeBulletSystem.h"
#include "weapons/bullets/SlowBulletSystem.h"
#include "weapons/explosions/ExplosionsController.h"

namespace weapons {

// The order is behaviour: that of the updates, and of those who hear of contacts.
void RawFlightInstaller::InstallBindings() {
    core::Container& container = Container();
    container.Bind<VisionLineRayCast>();
    container.Bind<PlayerSquareVisionProvider>();
    container.Bind<PlayerTeamFilter>();
    container.Bind<PlayerAimingController>();
    container.Bind<WeaponAimingConeChecker>();
    container.Bind<TargetsInAimController>();
    container.Bind<TargetInAimChangedSignalHandler>().AtOnce();
    container.Bind<TargetsInAimRayController>();

    container.Bind<core::AEntityIdDatabase<Bullet>>();
    container.Bind<BulletCreator>();
    container.Bind<BulletFactory>();
    container.Bind<BulletCreateObserver>().AtOnce();
    container.Bind<BulletLaunchObserver>().AtOnce();
    container.Bind<BulletDeathSignalHandler>().AtOnce();
    container.Bind<SlowBulletSystem>();
    container.Bind<MeleeBulletSystem>();
    container.Bind<BulletLifetimeSystem>(); // last: a bullet's contacts count in the frame in which it ends
    container.Bind<BulletHitsCharacterContactHandler>();
    container.Bind<BulletDeathExplosionHandler>();

    container.Bind<ExplosionSignalBus>();
    container.Bind<ExplosionSignalHandler>().AtOnce();
    container.Bind<ExplosionsController>();
    container.Bind<ExplosionContactsEmitter>();
    if (container.Get<core::INetworkHelper>().IsMasterLogic()) {
        container.Bind<ExplosionHitHandler>();
    }
}

} // namespace weapons
