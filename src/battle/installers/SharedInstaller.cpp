#include "battle/installers/SharedInstaller.h"

#include "battle/players/ConsumableGameEndHandler.h"
#include "battle/sounds/SoundsInstaller.h"
#include "core/engine/EngineMediatorsInstaller.h"

namespace battle {

void SharedInstaller::InstallBindings() {
    core::Container& container = Container();
    core::RawInstaller::Install<core::EngineMediatorsInstaller>(container);
    container.Bind<ConsumableGameEndHandler>();
    core::RawInstaller::Install<SoundsInstaller>(container);
}

} // namespace battle
