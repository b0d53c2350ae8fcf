#pragma once

#include "core/installers/Installers.h"

namespace battle {

/// Binds everything that displays a match and plays its sounds. Must run after the match's own installers, because it
/// replaces some of their bindings.
class SharedInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace battle
