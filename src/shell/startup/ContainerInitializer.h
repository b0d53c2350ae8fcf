#pragma once

#include "platform/host/Host.h"
#include "shell/startup/ContainerController.h"
#include "shell/startup/ContainerSceneContext.h"

#include <exception>
#include <optional>

namespace shell {

/// Creates the project's container and the first scene's, and adds each scene's services to the scene's container.
/// Survives scene switches. All containers end when it is destroyed.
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

    /// Returns null if the project's container or the first scene's could not be created.
    ContainerController* Controller() { return _controller ? &*_controller : nullptr; }
    /// Returns the error that prevented the project's container or the first scene's from being created, or null if
    /// there was none. After an error, the program quits.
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
