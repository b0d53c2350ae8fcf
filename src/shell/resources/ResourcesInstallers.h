#pragma once

#include "core/installers/Installers.h"

namespace shell {

/// Binds assets, icons and item tables for the whole program. Requires core::IConfigReader,
/// game::ISceneLoadingInfoDatabase and inventory::IAttachmentItemDatabase.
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
