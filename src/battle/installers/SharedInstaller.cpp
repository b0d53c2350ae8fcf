/*
 * Fills one container with the parts that present a match, some bound directly and larger groups
 * through their own installers. The sequence of statements is part of the behaviour, since it
 * decides who updates and hears signals first. Battle rewards and quests are added only if the
 * container's match is one that earns them.
 */
#include "battle/installers/SharedInstaller.h"

#include "battle/abilities/AbilitiesInstaller.h"
#include "battle/announcements/AnnouncementInstaller.h"
#include "battle/cameras/CamerasInstaller.h"
#include "battle/effects/EffectsInstaller.h"
#include "battle/loot/LootInstaller.h"
#include "battle/map/GoalViews.h"
#include "battle/map/Surfaces.h"
#include "battle/modes/ModeInstaller.h"
#include "battle/players/TeamStyles.h"
#include "battle/players/animation/CharacterContextAnimationHandler.h"
#include "battle/sounds/SoundsInstaller.h"
#include "battle/weapons/WeaponsInstaller.h"
#include "core/engine/SceneObjectParentStorage.h"
#include "core/installers/Records.h"
#include "meta/MetaInstaller.h"
#include "meta/quests/QuestInstallers.h"
#include "physics/binding/PhysViewPool.h"
#include "reports/device/FpsQualityProvider.h"
#include "reports/device/LagsReporter.h"
#include "shell/installers/MediatorsInstaller.h"
#include "shell/resources/ResourcesInstallers.h"
#include "shell/scenes/GameModeExitMediator.h"

namespace battle {

void SharedInstaller::InstallBindings() {
    core::Container& container = Container();
    // First, because other views depend on the camera's position.
    core::RawInstaller::Install<CamerasInstaller>(container);
    // Each nested installer gets the same container, so its bindings join the common order at the
    // point of the call. Moving a call moves everything that it binds.
    core::RawInstaller::Install<shell::MediatorsInstaller>(container);
    container.Bind<physics::PhysViewSync>().AndSelf();
    core::RawInstaller::Install<shell::SceneResourcesInstaller>(container);
    container.Bind<core::SceneObjectParentStorage>().AndSelf();
    container.Bind<physics::PhysViewPool>().AndSelf();
    container.Bind<shell::GameModeExitMediator>();
    container.Bind<reports::LagsReporter>();
    container.Bind<reports::FpsQualityProvider>();
    core::BindRecord<TeamUiStyleDatabase>(container);
    container.Bind<TeamColorStyleProvider>();
    core::RawInstaller::Install<VisionInstaller>(container);
    container.Bind<CharacterContextAnimationHandler>();
    container.Bind<MapSurfaces>();
    // Effects precede weapons, abilities and loot, so they go first wherever they listen to the
    // same signal.
    core::RawInstaller::Install<EffectsInstaller>(container);
    core::RawInstaller::Install<WeaponsInstaller>(container);
    core::RawInstaller::Install<AbilitiesInstaller>(container);
    core::RawInstaller::Install<LootInstaller>(container);
    container.Bind<GoalBoard>().AndSelf();
    container.Bind<GoalViews>();
    // The same condition is tested again further down, because rewards belong before the
    // announcements and quests after them. Merging the two blocks would break one of these orders.
    if (meta::IsEarning(container)) {
        core::RawInstaller::Install<meta::BattleRewardsInstaller>(container);
    }
    core::RawInstaller::Install<AnnouncementInstaller>(container);
    // After the announcements, so that the match's end is announced before the quests it completes.
    if (meta::IsEarning(container)) {
        core::RawInstaller::Install<meta::QuestGameInstaller>(container);
    }
    // Sounds and the mode come last, so their updates and listeners run after those of everything
    // above.
    core::RawInstaller::Install<SoundsInstaller>(container);
    core::RawInstaller::Install<ModeInstaller>(container);
}

} // namespace battle
