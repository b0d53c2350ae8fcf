#pragma once

#include "platform/host/Host.h"
#include "shell/startup/ContainerController.h"
#include "shell/startup/ContainerSceneContext.h"

#include <exception>
#include <optional>

namespace shell {

/// Composes the project when its scene is loaded, and then the services of each scene that follows. Survives every
/// scene; all containers end with it.
class ContainerInitializer final : public platform::Component {
public:
    static constexpr const char* ObjectName = "ContainerInitializer";

    ContainerInitializer(platform::Host& host, core::IConfigReader& reader, InstallFunctions dataAssetInstallers,
                         InstallFunctions behaviourInstallers)
        : _host(host),
          _reader(reader),
          _dataAssetInstallers(std::move(dataAssetInstallers)),
          _behaviourInstallers(std::move(behaviourInstallers)) {}

    void OnCreated() override;
    void OnDestroyed() override;

    /// Null when the project could not be composed.
    ContainerController* Controller() { return _controller ? &*_controller : nullptr; }
    /// The reason why the project could not be composed: the program ends then.
    std::exception_ptr Failure() const { return _failure; }

private:
    void OnGlobalLoaded();
    void OnSceneChanged();

    platform::Host& _host;
    core::IConfigReader& _reader;
    InstallFunctions _dataAssetInstallers;
    InstallFunctions _behaviourInstallers;
    std::optional<ContainerController> _controller;
    std::exception_ptr _failure;
};

} // namespace shell
