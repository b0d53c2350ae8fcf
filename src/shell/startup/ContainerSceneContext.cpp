/*
 * Runs a scene's installers on the given container, the data installers before the others.
 */
#include "shell/startup/ContainerSceneContext.h"

#include "core/logging/Logger.h"
#include "platform/scene/SceneTree.h"

namespace shell {

void ContainerSceneContext::Install(core::Container& container) const {
    for (const InstallFunctions* installers : {&DataAssetInstallers, &BehaviourInstallers}) {
        for (const InstallFunction& install : *installers) {
            if (install) {
                install(container);
            } else {
                // Calling an empty std::function would throw and stop the installers after it.
                core::Logger::LogError("The scene {0} has an empty installer", Object().OwningScene().Name());
            }
        }
    }
}

} // namespace shell
