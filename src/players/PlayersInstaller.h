#pragma once

#include "core/installers/Installers.h"

namespace players {

/// Everything about the players of one match.
class RawPlayersInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

} // namespace players
