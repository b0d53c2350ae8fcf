#pragma once

#include "core/installers/Installers.h"

namespace weapons {

/// Where players aim, what flies from there, and what it does at its end.
class RawFlightInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

} // namespace weapons
