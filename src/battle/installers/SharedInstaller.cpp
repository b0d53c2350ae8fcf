#include "battle/installers/SharedInstaller.h"

#include "battle/players/TeamStyles.h"
#include "battle/players/animation/CharacterContextAnimationHandler.h"
#include "core/engine/EngineMediatorsInstaller.h"
#include "physics/binding/PhysViewSync.h"

namespace battle {

void SharedInstaller::InstallBindings() {
    core::Container& container = Container();
    core::RawInstaller::Install<core::EngineMediatorsInstaller>(container);
    container.Bind<physics::PhysViewSync::Settings>();
    container.Bind<physics::PhysViewSync>().AndSelf();
    container.Bind<TeamUiStyleDatabase>();
    container.Bind<TeamColorStyleProvider>();
    container.Bind<CharacterContextAnimationHandler>();
}

} // namespace battle
