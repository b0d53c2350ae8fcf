#pragma once

#include "core/installers/Installers.h"

namespace menu {

/// Weapons, what is fitted to them, and their upgrades.
class ArsenalInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace menu
