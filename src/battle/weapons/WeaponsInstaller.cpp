#include "battle/weapons/WeaponsInstaller.h"

#include "battle/weapons/BulletViewSystems.h"
#include "battle/weapons/Grenades.h"
#include "battle/weapons/LaserSight.h"
#include "battle/weapons/ShotEffects.h"
#include "core/installers/Records.h"

namespace battle {

void WeaponsInstaller::InstallBindings() {
    core::Container& container = Container();
    container.Bind<WeaponShotEffectController>();
    container.Bind<BulletTemplates>().Eager(); // eager, because the object pool is filled before the match starts
    container.Bind<BulletViewDatabase>();
    container.Bind<BulletViewCreator>();
    container.Bind<BulletViewLifetimeSystem>();
    core::BindRecord<LaserSightSettings>(container);
    container.Bind<LaserSightController>();
    container.Bind<GrenadeTemplate>().Eager(); // eager, because the object pool is filled before the match starts
    container.Bind<TrajectoryView>();
}

} // namespace battle
