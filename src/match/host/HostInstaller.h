#pragma once

#include "core/installers/Installers.h"

namespace match {

/// What every host adds to the logic of its matches, whether it shows them or not.
class RawHostInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

} // namespace match
