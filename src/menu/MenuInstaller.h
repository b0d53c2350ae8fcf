#pragma once

#include "core/installers/Installers.h"

namespace menu {

/// Bindings for the whole program: screens that can appear over both the menu and matches.
class ConnectionScreensInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

/// The main menu's scene. It opens the main window when startup is complete.
class MenuInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

/// The menu inside a match, opened with Escape.
class BattleMenuInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace menu
