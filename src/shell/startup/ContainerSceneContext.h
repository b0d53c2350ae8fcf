#pragma once

#include "core/container/Container.h"
#include "platform/scene/SceneObject.h"

#include <functional>
#include <vector>

namespace shell {

/// Fills a container, e.g. `&core::RawInstaller::Install<MediatorsInstaller>`.
using InstallFunction = std::function<void(core::Container&)>;
using InstallFunctions = std::vector<InstallFunction>;

/// Lists the services of a scene. It is a component of one of the scene's root objects. Data installers run first,
/// because the services need their records.
class ContainerSceneContext final : public platform::Component {
public:
    explicit ContainerSceneContext(InstallFunctions behaviourInstallers, InstallFunctions dataAssetInstallers = {})
        : DataAssetInstallers(std::move(dataAssetInstallers)), BehaviourInstallers(std::move(behaviourInstallers)) {}

    /// Runs all installers. Skips empty functions, and logs an error for each.
    void Install(core::Container& container) const;

    InstallFunctions DataAssetInstallers;
    InstallFunctions BehaviourInstallers;
};

} // namespace shell
