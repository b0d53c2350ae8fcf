#pragma once

#include "core/installers/Installers.h"

namespace menu {

/// In the project: what is shown over the menu and matches alike.
class ConnectionScreensInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

/// The scene of the main menu, which opens its window once its start is done.
class MenuInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

/// The menu of a match: what Escape leads to.
class BattleMenuInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace menu
