#pragma once

#include "core/installers/Installers.h"

namespace battle {

/// Binds the client side of players: who is the local player, and how all players are displayed.
class PlayerInstallerView final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace battle
