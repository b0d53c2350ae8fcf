#pragma once

#include "core/installers/Installers.h"

// Installers for the game's matches.

namespace app {

/// Binds what every host adds to its matches, and the bots.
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
