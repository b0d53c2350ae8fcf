/*
 * Binds the mediators for a scene's container, and adds the core ones only while the container has
 * no class under core::IEngineEventMediator, so that they aren't installed a second time.
 */
#include "shell/installers/MediatorsInstaller.h"

#include "core/engine/EngineMediatorsInstaller.h"
#include "core/installers/MediatorsInstaller.h"
#include "game/modes/GameModeEventMediator.h"

namespace shell {

void MediatorsInstaller::InstallBindings() {
    core::Container& container = Container();
    if (container.ClassesUnder<core::IEngineEventMediator>().empty()) {
        core::RawInstaller::Install<core::MediatorsInstaller>(container);
    }
    core::RawInstaller::Install<core::EngineMediatorsInstaller>(container);
    container.Bind<game::GameModeEventMediator>().Eager();
}

} // namespace shell
