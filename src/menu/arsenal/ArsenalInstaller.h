#pragma once

#include "core/installers/Installers.h"

namespace menu {

/// Binds the windows for weapons, attachments and upgrades.
class ArsenalInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace menu
