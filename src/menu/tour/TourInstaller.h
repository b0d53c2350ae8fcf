#pragma once

#include "core/installers/Installers.h"

namespace menu {

/// Binds the tour that guides new players through the menu.
class TourInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

/// Binds the hints after a match, which remind players of rewards that have been waiting in the menu for a long time.
class BattleTourInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace menu
