#pragma once

#include "core/installers/Installers.h"

namespace shell {

/// What is loaded once for the whole program: assets, icons and the looks of items. Needs the host and the records.
class ResourcesInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

/// The pool of one scene, and what its interface shows of items. The pool is filled before play.
class SceneResourcesInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace shell
