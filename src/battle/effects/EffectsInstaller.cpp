/*
 * Registers what a match needs to show impacts and explosions: the effect player, the controller
 * that spawns effects, the records with their settings, and the handlers that use them. The
 * constructors receive these objects as references, so a new dependency of a handler needs a
 * binding too.
 */
#include "battle/effects/EffectsInstaller.h"

#include "battle/effects/BulletEffects.h"
#include "battle/effects/ExplosionEffects.h"
#include "core/installers/Records.h"
#include "physics/queries/LayerMasks.h"

namespace battle {

void EffectsInstaller::InstallBindings() {
    core::Container& container = Container();
    // The effects live in the scene tree as a component of their own object, so they are created
    // by a function that adds both and passes on the layer mask of the map.
    container.BindFactory<platform::Effects>([](core::Container& c) -> platform::Effects& {
        platform::SceneObject& object = c.Get<platform::Host>().Tree().Add("Effects");
        return object.Add<platform::Effects>(static_cast<uint32_t>(physics::LayerMasks::Map()));
    });
    container.Bind<FxController>();
    core::BindRecord<BulletEffectsDatabaseAssets>(container);
    core::BindRecord<ArmorEffectsDatabaseAssets>(container);
    container.Bind<BulletEffectsSelector>();
    container.Bind<BulletEffectHelper>();
    core::BindRecord<EffectLimitSettings>(container);
    container.Bind<BulletEffectLimiter>();
    container.Bind<BulletEffectContactHandler>();
    container.Bind<BulletEffectController>().AndSelf();
    container.Bind<ExplosionEffectHandler>();
}

} // namespace battle
