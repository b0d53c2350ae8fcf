/*
 * Registers the services that display players with the container. The bindings of the local player
 * come first, followed by those for bodies, ragdolls and animation, then those for weapons, and
 * finally the ones that react to the local player's health and camera. Settings records are bound
 * next to the services. No service is constructed by hand here, yet moving a line can change
 * behaviour, since it changes who is called first.
 */
#include "battle/players/PlayerInstallerView.h"

#include "battle/players/BattleScenePreloader.h"
#include "battle/players/BodyViews.h"
#include "battle/players/HealthLevels.h"
#include "battle/players/LocalPlayerArmsSwitcher.h"
#include "battle/players/LocalPlayerInstaller.h"
#include "battle/players/animation/AnimatorController.h"
#include "battle/players/animation/CharactersIKController.h"
#include "battle/weapons/QuickAttack.h"
#include "battle/weapons/SpringRotation.h"
#include "battle/weapons/WeaponViewSpawner.h"
#include "core/installers/Records.h"

namespace battle {

// The order matters, because fillers and listeners are called in the order of their bindings.
void PlayerInstallerView::InstallBindings() {
    core::Container& container = Container();
    // Runs the other installer on the same container at this point, so its bindings come before
    // all of those below.
    core::RawInstaller::Install<LocalPlayerInstaller>(container);

    container.Bind<PlayerBodyViewSkinChangedListener>();
    container.Bind<BodyViewDatabase>();
    container.Bind<BodyTemplates>();
    container.Bind<BattleScenePreloader>();
    container.Bind<BodyViewsBuilder>();
    container.Bind<BodyViewActivator>();
    container.Bind<PlayerBodyViewFiller>();
    container.Bind<RagdollGround>().AndSelf();
    core::BindRecord<AnimationSettings>(container);
    container.Bind<DeadPlayerRagdollController>();
    container.Bind<LastHitContactProvider>().AndSelf();
    container.Bind<AnimatorController>();
    container.Bind<CharactersIKController>();
    container.Bind<QuickAttackSignalHandler>().Eager();
    container.Bind<QuickAttackController>();
    container.Bind<PlayerViewsVisibilityHelper>();
    container.Bind<WeaponsAndConsumablesChangedHandler>();
    container.Bind<WeaponTemplates>().Eager(); // eager, because the object pool needs the templates before play
    container.Bind<WeaponViewSpawner>();
    container.Bind<WeaponHandsViewSpawner>();
    core::BindRecord<SpringRotationSettings>(container);
    container.Bind<SpringRotation>();
    container.Bind<WeaponViewProvider>();

    core::BindRecord<LocalPlayerHealthLevelSettings>(container);
    container.Bind<LocalPlayerHealthLevelNotificator>().AndSelf();
    // As the last binding, the switcher learns that the local player has joined after any other
    // listener bound here.
    container.Bind<LocalPlayerArmsSwitcher>();
}

} // namespace battle
