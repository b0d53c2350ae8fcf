#pragma once

#include "core/installers/Installers.h"

namespace battle {

/// What the match's mode has on the device's side.
class ModeInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

/// Who watches for what is worth an announcement.
class ModeAnnouncementInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

/// What a person reads of the match's mode.
class ModePanelInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace battle
