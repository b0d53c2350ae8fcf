#pragma once

#include "core/installers/Installers.h"

namespace debugging {

/// What testers see of a match: for matches with a window, in debug mode alone.
class RawDebugInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

} // namespace debugging
