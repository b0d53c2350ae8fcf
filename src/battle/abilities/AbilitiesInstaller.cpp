/*
 * Registers the hunt ability's settings record and the classes that show and sound abilities with
 * the installer's container. HuntAbilityVfx and ShieldAbilityVfx turn ability state signals into
 * calls to CharacterVfxService and the sound players, so these bindings depend on one another and
 * belong together.
 */
#include "battle/abilities/AbilitiesInstaller.h"

#include "battle/abilities/HuntAbility.h"
#include "battle/abilities/ShieldAbility.h"
#include "battle/abilities/StateEffects.h"
#include "battle/abilities/VfxTemplates.h"
#include "battle/players/TeammateOutlines.h"
#include "core/installers/Records.h"

namespace battle {

void AbilitiesInstaller::InstallBindings() {
    core::Container& container = Container();
    core::BindRecord<HuntAbilityEffectSettings>(container);
    container.Bind<HuntAbilitySoundPlayer>();
    container.Bind<HuntAbilityOutlineController>();
    container.Bind<XRayEffectController>();
    container.Bind<TeammateOutlines>();
    container.Bind<ShieldAbilitySoundPlayer>();
    container.Bind<ShieldAbilityContactHandler>().AndSelf();
    container.Bind<VfxTemplates>().Eager();
    container.Bind<CharacterVfxService>(); // after the weapon views, because it changes their materials
    container.Bind<JetpackStateVfx>();
    container.Bind<HuntAbilityVfx>();
    container.Bind<ShieldAbilityVfx>();
    container.Bind<BerserkVfx>();
    container.Bind<InvulnerabilityVfx>();
}

} // namespace battle
