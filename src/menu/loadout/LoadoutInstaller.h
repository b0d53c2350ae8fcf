#pragma once

#include "core/installers/Installers.h"

namespace menu {

/// What one takes into a match.
class LoadoutInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace menu
