#pragma once

#include "core/installers/Installers.h"

namespace battle::royale {

/// Binds the airplane, its cameras and the plan of the shrinking zone.
class RoyaleInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

/// Binds the client's states and panels for a battle royale match.
class RoyalePanelInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace battle::royale
