#pragma once

#include "core/installers/Installers.h"

namespace battle {

/// The cameras of a match, and who leads them.
class CamerasInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

/// What the local player's camera can see.
class VisionInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace battle
