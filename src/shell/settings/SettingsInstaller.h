#pragma once

#include "core/installers/Installers.h"

namespace shell {

/// What the player sets on this device, for the whole program. Needs the data service and the host.
class SettingsInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

/// Binds the source of settings for groups of players. Needs the data service and the game's records.
class RemoteConfigInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace shell
