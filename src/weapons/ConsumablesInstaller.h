#pragma once

#include "core/installers/Installers.h"

namespace weapons {

/// What players use up, and the grenades they throw.
class RawConsumablesInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

} // namespace weapons
