#pragma once

#include "core/installers/Installers.h"

namespace menu {

/// Binds the window for choosing a mode, and the panels for locked and unlocked content.
class ModesInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace menu
