#pragma once

#include "core/installers/Installers.h"

namespace menu {

/// Leads a new player through the menu.
class TourInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

/// Leads home after a match, when a reward has waited there for long.
class BattleTourInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace menu
