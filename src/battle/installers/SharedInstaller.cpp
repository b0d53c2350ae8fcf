#include "battle/installers/SharedInstaller.h"

#include "battle/cameras/CamerasInstaller.h"
#include "battle/players/ConsumableGameEndHandler.h"
#include "battle/players/TeamStyles.h"
#include "battle/players/animation/CharacterContextAnimationHandler.h"
#include "battle/sounds/SoundsInstaller.h"
#include "physics/binding/PhysViewSync.h"
#include "shell/installers/MediatorsInstaller.h"
#include "shell/resources/ResourcesInstallers.h"
#include "shell/scenes/GameModeExitMediator.h"

namespace battle {

void SharedInstaller::InstallBindings() {
    core::Container& container = Container();
    core::RawInstaller::Install<CamerasInstaller>(container); // before all that is shown where the picture shows it
    core::RawInstaller::Install<shell::MediatorsInstaller>(container);
    container.Bind<physics::PhysViewSync>().AndSelf();
    core::RawInstaller::Install<shell::SceneResourcesInstaller>(container);
    container.Bind<shell::GameModeExitMediator>();
    container.Bind<TeamUiStyleDatabase>();
    container.Bind<TeamColorStyleProvider>();
    core::RawInstaller::Install<VisionInstaller>(container);
    container.Bind<CharacterContextAnimationHandler>();
    container.Bind<ConsumableGameEndHandler>();
    core::RawInstaller::Install<SoundsInstaller>(container);
}

} // namespace battle
