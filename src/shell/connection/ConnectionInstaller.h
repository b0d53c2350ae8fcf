#pragma once

#include "core/installers/Installers.h"

namespace shell {

/// What the project knows of the network: whom it asks, and what it was told.
class ConnectionInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace shell
