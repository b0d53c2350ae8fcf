#pragma once

#include "core/installers/Installers.h"

namespace battle {

/// What a person in a match reads and presses. Needs a window that holds panels.
class HudInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace battle
