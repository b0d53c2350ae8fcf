#pragma once

#include "platform/host/Host.h"
#include "shell/scenes/LoadScreen.h"
#include "shell/startup/ContainerController.h"
#include "shell/startup/GameRestart.h"

namespace shell {

class GameRestartService final : public core::Implements<IGameRestartService> {
public:
    GameRestartService(platform::Host& host, ContainerController& containers, ILoadScreenPresenter& loadScreen)
        : _host(host), _containers(containers), _loadScreen(loadScreen) {}

    /// Restarts in the next frame, because the caller may belong to an object that is about to be destroyed.
    void Restart() override;

private:
    void RestartNow();

    platform::Host& _host;
    ContainerController& _containers;
    ILoadScreenPresenter& _loadScreen;
    bool _isRestarting = false;
};

} // namespace shell
