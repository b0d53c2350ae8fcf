#pragma once

#include "core/installers/Installers.h"

namespace battle {

/// The client's side of the players: who the local one is, and how all of them are shown.
class PlayerInstallerView final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace battle
