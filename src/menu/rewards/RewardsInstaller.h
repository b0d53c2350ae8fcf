#pragma once

#include "core/installers/Installers.h"

namespace menu {

/// What one has won, and is told of.
class RewardsInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace menu
