#pragma once

#include "core/installers/Installers.h"

namespace physics {

/// The physics of one container: its world, settings, queries and what makes physical objects.
class RawPhysInitializationInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

} // namespace physics
