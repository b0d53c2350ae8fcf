#pragma once

#include "core/container/Container.h"
#include "platform/scene/SceneObject.h"

#include <functional>
#include <vector>

namespace shell {

/// Fills a container: `&core::RawInstaller::Install<MediatorsInstaller>`.
using InstallFunction = std::function<void(core::Container&)>;
using InstallFunctions = std::vector<InstallFunction>;

/// Says which services of its own a scene has, on one of its root objects. Records go first, because what behaves is
/// made from them.
class ContainerSceneContext final : public platform::Component {
public:
    explicit ContainerSceneContext(InstallFunctions behaviourInstallers, InstallFunctions dataAssetInstallers = {})
        : DataAssetInstallers(std::move(dataAssetInstallers)), BehaviourInstallers(std::move(behaviourInstallers)) {}

    /// What is empty is logged and left out.
    void Install(core::Container& container) const;

    InstallFunctions DataAssetInstallers;
    InstallFunctions BehaviourInstallers;
};

} // namespace shell
