#pragma once

#include "core/installers/Installers.h"

namespace weapons {

/// Binds the services for players' weapons and hands.
class RawArmsInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

} // namespace weapons
