#pragma once

#include "core/installers/Installers.h"

namespace battle {

/// What one sees and hears of things on the ground.
class LootInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace battle
