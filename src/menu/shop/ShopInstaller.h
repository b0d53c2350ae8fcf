#pragma once

#include "core/installers/Installers.h"

namespace menu {

/// All that is sold in the menu, and the boxes.
class ShopInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace menu
