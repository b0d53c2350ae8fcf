#pragma once

#include "core/installers/Installers.h"

namespace shell {

/// Binds assets, icons and item tables for the whole program. Needs, among others, the platform::Host and
/// core::IConfigReader.
class ResourcesInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

/// Binds a scene's object pool and fills it before the match starts.
class SceneResourcesInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace shell
