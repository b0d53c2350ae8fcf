#pragma once

#include "core/installers/Installers.h"

namespace battle {

/// Binds the visual effects and sounds of abilities and auras.
class AbilitiesInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace battle
