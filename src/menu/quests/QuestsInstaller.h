#pragma once

#include "core/installers/Installers.h"

namespace menu {

/// What one is to do, and what for.
class QuestsInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace menu
