#pragma once

#include "core/installers/Installers.h"

// What lives as long as the program, besides the records of the match logic. The order in which these run is that of
// the list in app/game/Scenes.cpp.

namespace shell {

/// The designers' tables that matches and the menu share.
class SharedDataInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

/// The records by which this device shows the game.
class GameSettingsInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

/// The ways between scenes, and who remembers what was chosen. The program binds an IGameplayTypeInstaller.
class ProjectInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

/// The screens that lie over every scene.
class ScreensInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace shell
