#pragma once

#include "core/installers/Installers.h"

namespace weapons {

/// Binds the services for aiming, bullets and explosions.
class RawFlightInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

} // namespace weapons
