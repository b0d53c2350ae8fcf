#pragma once

#include "core/installers/Installers.h"

namespace shell {

/// Binds the web client, the version check, the server time and the connection checks.
class ConnectionInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace shell
