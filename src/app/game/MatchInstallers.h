#pragma once

#include "core/installers/Installers.h"

// Installers for the game's matches.

namespace app {

/// Binds the bots, and the services that every host adds to its matches.
class MatchInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

/// Binds the project-wide services that matches with a local player need.
class PlayedMatchesInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace app
