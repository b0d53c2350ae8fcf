#pragma once

#include "core/installers/Installers.h"

namespace menu {

/// Binds the menu's windows for the player's profile and ranks.
class ResultsInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

/// Binds everything that is shown after a match.
class BattleResultsInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace menu
