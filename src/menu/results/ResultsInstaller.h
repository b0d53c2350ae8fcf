#pragma once

#include "core/installers/Installers.h"

namespace menu {

/// The parts for the menu: who one has become, and what the next levels bring.
class ResultsInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

/// The parts for a match: all that follows its end.
class BattleResultsInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace menu
