#pragma once

#include "core/installers/Installers.h"

// Installers for the services that live as long as the program. The records of the match logic are bound before them,
// by match::RawContainerProjectInstaller. app/game/Scenes.cpp lists these installers in the order in which they run.

namespace shell {

/// Binds the data that matches and the menu share: sounds and bot settings.
class SharedDataInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

/// Binds the settings for displaying physics objects, and their debug drawing.
class GameSettingsInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

/// Binds scene switching, the stored choice of game mode, and the other project-wide services. The program must bind an
/// IGameplayTypeInstaller.
class ProjectInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

/// Binds the load screen and the restart service, which work in every scene.
class ScreensInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace shell
