#pragma once

#include "core/installers/Installers.h"

namespace menu {

/// Binds the screens that stay open when the scene changes, such as the one for accepting the privacy policy. Their
/// presenters live as long as the program.
class ConnectionScreensInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

/// Binds the main menu's scene, which opens the main window when startup is complete.
class MenuInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

/// Binds the windows that can open during a match, such as the menu that Escape opens.
class BattleMenuInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace menu
