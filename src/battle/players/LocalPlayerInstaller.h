#pragma once

#include "battle/players/LocalPlayerServices.h"
#include "core/installers/Installers.h"

namespace battle {

/// Binds the services that identify the local player, and the events that concern only that player.
class LocalPlayerInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override {
        Container().Bind<ClientPlayerSignalBus>().Eager();
        Container().Bind<LocalPlayerAddedSignalHandler>().Eager();
        Container().Bind<players::LocalPlayerProvider>();
        Container().Bind<match::LocalPlayerTeamProvider>();
        Container().Bind<PlayerHealthLevelChangedSignalHandler>().Eager();
    }
};

} // namespace battle
