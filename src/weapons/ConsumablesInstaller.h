#pragma once

#include "core/installers/Installers.h"

namespace weapons {

/// Binds the services for consumables and grenades.
class RawConsumablesInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

} // namespace weapons
