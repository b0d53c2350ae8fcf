#pragma once

#include "core/installers/Installers.h"

// How the program fills matches.

namespace app {

/// What all matches of the program have, whether seen or not.
class MatchInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

/// Where nobody plays, a bot stands for the player: it earns what the player would have earned.
class WatchedPlayerInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

/// In the project: the person at the device takes part in every match.
class PlayedMatchesInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

/// In the project: there are only bots.
class WatchedMatchesInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace app
