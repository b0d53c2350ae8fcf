#pragma once

#include "core/installers/Installers.h"

namespace menu {

/// Binds the loadout window, and the windows for choosing what to equip.
class LoadoutInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace menu
