#pragma once

#include "core/installers/Installers.h"

namespace battle {

/// Binds the HUD and the controls of a person playing a match. Requires a shell::WindowsController, and a window that
/// implements shell::IMatchMenu.
class HudInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace battle
