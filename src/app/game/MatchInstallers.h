#pragma once

#include "core/installers/Installers.h"

// Installers for the matches of the program.

namespace app {

/// Binds everything that matches need, except for what displays them.
class MatchInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

/// Binds the services that every match with a local player needs from the project.
class PlayedMatchesInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace app
