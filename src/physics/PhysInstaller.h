#pragma once

#include "core/installers/Installers.h"

namespace physics {

/// Binds the physics of one dependency container: its world, its settings, queries, and the classes that create physics
/// objects.
class RawPhysInitializationInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

} // namespace physics
