#pragma once

#include "core/installers/Installers.h"

namespace battle {

/// Binds the client's services for players: they identify the local player, and display all players.
class PlayerInstallerView final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace battle
