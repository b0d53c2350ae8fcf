#pragma once

#include "core/installers/Installers.h"

namespace battle {

/// Binds the particles and decals of a match, and the handlers that show impacts and explosions.
class EffectsInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace battle
