#pragma once

#include "core/installers/Installers.h"

namespace menu {

/// Binds the cards and windows for rewards.
class RewardsInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace menu
