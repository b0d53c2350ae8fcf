#pragma once

#include "core/installers/Installers.h"

namespace battle {

/// Binds the objectives and sounds of the match's mode.
class ModeInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

/// Binds the announcements of the match's mode.
class ModeAnnouncementInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

/// Binds the HUD panels of the match's mode.
class ModePanelInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace battle
