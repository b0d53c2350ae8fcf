#pragma once

#include "core/installers/Installers.h"

namespace menu {

/// What is sold: the bank, boxes, and buying as such.
class ShopInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace menu
