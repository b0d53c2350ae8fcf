#pragma once

#include "core/installers/Installers.h"

namespace battle {

/// Lets a match be heard. The project has what shell::AudioInstaller binds.
class SoundsInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace battle
