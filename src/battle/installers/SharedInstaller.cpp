#include "battle/installers/SharedInstaller.h"

#include "physics/binding/PhysViewSync.h"
#include "shell/installers/MediatorsInstaller.h"

namespace battle {

void SharedInstaller::InstallBindings() {
    core::Container& container = Container();
    core::RawInstaller::Install<shell::MediatorsInstaller>(container);
    container.Bind<physics::PhysViewSync>().AndSelf();
}

} // namespace battle
