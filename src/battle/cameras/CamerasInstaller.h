#pragma once

#include "core/installers/Installers.h"

namespace battle {

/// Binds the cameras of a match and their controllers.
class CamerasInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

/// Binds the services that track which players the local player's camera can see.
class VisionInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace battle
