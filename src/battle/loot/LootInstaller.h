#pragma once

#include "core/installers/Installers.h"

namespace battle {

/// Binds the display and sounds of loot.
class LootInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace battle
