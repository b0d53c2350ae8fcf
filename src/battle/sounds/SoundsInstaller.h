#pragma once

#include "core/installers/Installers.h"

namespace battle {

/// Binds the sounds of a match. Requires the bindings of shell::AudioInstaller.
class SoundsInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace battle
