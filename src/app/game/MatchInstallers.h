#pragma once

#include "core/installers/Installers.h"

// How the program fills matches.

namespace app {

/// What all matches of the program have besides what shows them.
class MatchInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

/// In the project: the person at the device takes part in every match.
class PlayedMatchesInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace app
