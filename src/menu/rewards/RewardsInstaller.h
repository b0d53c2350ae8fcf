#pragma once

#include "core/installers/Installers.h"

namespace menu {

/// The cards and windows of what the player gets.
class RewardsInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace menu
