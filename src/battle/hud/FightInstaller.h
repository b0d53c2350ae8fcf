#pragma once

#include "core/installers/Installers.h"

namespace battle {

/// Binds the combat part of the HUD: crosshair, markers, damage, combat log and map.
class FightInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace battle
