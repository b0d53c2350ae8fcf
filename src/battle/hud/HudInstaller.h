#pragma once

#include "core/installers/Installers.h"

namespace battle {

/// What a person in a match reads and presses. Needs windows, and a menu to lead to.
class HudInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace battle
