#pragma once

#include "core/installers/Installers.h"

namespace match {

/// Binds what every host adds to its matches, with or without a display.
class RawHostInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

} // namespace match
