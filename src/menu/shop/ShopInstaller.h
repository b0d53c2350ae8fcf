#pragma once

#include "core/installers/Installers.h"

namespace menu {

/// Binds the bank, the pop-ups for purchases, and the windows for loot boxes.
class ShopInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace menu
