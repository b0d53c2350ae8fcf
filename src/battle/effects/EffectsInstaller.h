#pragma once

#include "core/installers/Installers.h"

namespace battle {

/// Particles and marks of one match, and what lets impacts and explosions be seen.
class EffectsInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace battle
