#pragma once

#include "core/container/Container.h"
#include "platform/scene/SceneObject.h"

#include <functional>
#include <vector>

namespace shell {

/// Fills a container: `&core::RawInstaller::Install<MediatorsInstaller>`.
using Installation = std::function<void(core::Container&)>;
using Installations = std::vector<Installation>;

/// Says which services of its own a scene has, on one of its root objects. Records go first, because what behaves is
/// made from them.
class ContainerSceneContext final : public platform::Component {
public:
    explicit ContainerSceneContext(Installations behaviourInstallers, Installations dataAssetInstallers = {})
        : DataAssetInstallers(std::move(dataAssetInstallers)), BehaviourInstallers(std::move(behaviourInstallers)) {}

    /// What is empty is logged and left out.
    void Install(core::Container& container) const;

    Installations DataAssetInstallers;
    Installations BehaviourInstallers;
};

} // namespace shell
