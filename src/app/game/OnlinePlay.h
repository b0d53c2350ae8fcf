#pragma once

#include "core/installers/Installers.h"

namespace app {

/// Binds the services for online matches. They live as long as the program.
class OnlinePlayInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace app
