#pragma once

#include "core/installers/Installers.h"

namespace battle {

/// Binds the visual effects of shots and grenades.
class WeaponsInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace battle
