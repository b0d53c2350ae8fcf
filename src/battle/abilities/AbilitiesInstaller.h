#pragma once

#include "core/installers/Installers.h"

namespace battle {

/// What one sees and hears of abilities and auras.
class AbilitiesInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace battle
