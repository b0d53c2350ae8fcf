#pragma once

#include "core/installers/Installers.h"

namespace battle {

/// Binds the HUD and the controls of a person playing a match. Requires a shell::WindowsController, and windows that
/// implement shell::IMatchMenu and, except in replays, shell::IMatchResult and shell::IMatchEarnings.
class HudInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace battle
