#pragma once

#include "core/installers/Installers.h"

namespace shell {

/// Binds the player's settings, profile and language for the whole program. Requires core::IConfigReader,
/// storage::IDataService and platform::Host.
class SettingsInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

/// Binds the services that load the settings of the player's test group. Requires match::ABTestConfig,
/// ServerTimeoutsConfig, IWebClient and storage::IDataService.
class RemoteConfigInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace shell
