#pragma once

#include "core/installers/Installers.h"

namespace menu {

/// Where one chooses what to play, and what levels open.
class ModesInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace menu
