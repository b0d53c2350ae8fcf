#pragma once

#include "core/installers/Installers.h"

namespace weapons {

/// What players hold and what their hands do with it.
class RawArmsInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

} // namespace weapons
