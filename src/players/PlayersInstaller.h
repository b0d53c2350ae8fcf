#pragma once

#include "core/installers/Installers.h"

namespace players {

/// Binds all services for the players of a match.
class RawPlayersInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

} // namespace players
