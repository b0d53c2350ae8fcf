#pragma once

#include "core/installers/Installers.h"

namespace battle::royale {

/// The airplane, and how one comes down from it.
class RoyaleInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

/// The way through the round, and what is read of it.
class RoyalePanelInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace battle::royale
