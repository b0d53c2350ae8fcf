#pragma once

#include "core/installers/Installers.h"

namespace battle {

/// Binds everything that displays a match and plays its sounds. Must run after the match's own installers, because
/// updates and listeners run in the order of their bindings.
class SharedInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace battle
